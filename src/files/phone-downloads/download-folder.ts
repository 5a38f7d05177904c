import { platform } from '~/core-utilities/device-services'
import { answerOf, type PhoneFolder, phoneBridge } from '~/platform/phone-bridge'

const NAME = 'Download'
const SHARED_STORAGE = 'file:///storage/emulated/0/'

/** Where the user finds downloaded files; null on a phone of another kind. */
export function getDownloadRoot() {
  if (platform.isAndroid()) return SHARED_STORAGE
  return platform.isIOS() ? (phoneBridge.fileSystem?.documentsDirectory ?? '') : null
}

export async function openDownloadFolder(root: string) {
  if (!phoneBridge.fileSystem) throw new Error('The phone offers no file system')
  const parent = await phoneBridge.fileSystem.resolve<PhoneFolder>(root)
  return answerOf<PhoneFolder>((...answer) =>
    parent.getDirectory(NAME, { create: true }, ...answer),
  )
}
