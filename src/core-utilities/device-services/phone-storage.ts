import { getExtension } from '~/core-utilities/lists'
import { answerOf, type PhoneFile, type PhoneFolder, phoneBridge } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import { toFileError } from './file-error'

/** A file in the app's own storage. */
export interface CaptureResult {
  file: File
  uri: string
}

function getStorageRoot() {
  const folders = phoneBridge.fileSystem
  if (!folders) console.warn('The phone offers no file system')
  return folders?.externalDataDirectory ?? folders?.dataDirectory ?? folders?.syncedDataDirectory
}

async function resolve<Entry extends PhoneFile | PhoneFolder>(address?: string | null) {
  if (!phoneBridge.fileSystem || !address) throw new Error(`Nothing can be found at "${address}"`)
  return phoneBridge.fileSystem.resolve<Entry>(address)
}

/** Goes down from one folder to the next, making those that are missing. */
async function createDir(baseDir: PhoneFolder, folders: readonly string[]) {
  let folder = baseDir
  for (const name of folders)
    folder = await answerOf((...answer) => folder.getDirectory(name, { create: true }, ...answer))
  return folder
}

const ensurePath = async (basePath?: string | null, path?: string | null) =>
  createDir(await resolve<PhoneFolder>(basePath), path ? path.split('/') : [])

/** Some cameras add a question mark and the time to the address. */
const extensionOf = (address: string) => getExtension(address.split('?')[0]?.split('/').at(-1))

export async function readStored(entry: PhoneFile): Promise<CaptureResult> {
  return { file: await answerOf<File>((...answer) => entry.file(...answer)), uri: entry.toURL() }
}

export const buildSaveFile =
  (FirebaseUtil: Services['FirebaseUtil'], $log: Services['$log']) =>
  /** Copies the file below the app's storage root, under a new name that no other file has. */
  async (path: string | null | undefined, address: string) => {
    const name = `${FirebaseUtil.generateKey()}.${extensionOf(address)}`
    $log.debug(`saveFile with path: ${path}, name: ${name}`)
    const findBoth = async () => {
      const source = await resolve<PhoneFile>(address)
      return [source, await ensurePath(getStorageRoot(), path)] as const
    }
    const [source, folder] = await findBoth().catch((error) => {
      $log.debug(`saveFile failed for fileUri: ${address}`)
      throw toFileError(error)
    })
    return answerOf<PhoneFile>((...answer) => source.copyTo(folder, name, ...answer))
  }
