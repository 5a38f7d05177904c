import { ensurePath, platform, SHARED_STORAGE } from '~/core-utilities/device-services'
import { phoneBridge } from '~/platform/phone-bridge'

/** Where the user finds downloaded files; null on a phone of another kind. */
export function getDownloadRoot() {
  if (platform.isAndroid()) return SHARED_STORAGE
  return platform.isIOS() ? (phoneBridge.fileSystem?.documentsDirectory ?? '') : null
}

export const openDownloadFolder = (root: string) => ensurePath(root, 'Download')
