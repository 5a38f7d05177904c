import { isDeviceFull } from '~/core-utilities/failures'
import { getExtension } from '~/core-utilities/file-names'
import { withRoom } from '~/core-utilities/storage'
import { answerOf, type PhoneFile, type PhoneFolder, phoneBridge } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import { toFileError } from './file-error'

/** A file in the app's own storage. */
export interface CaptureResult {
  file: File
  uri: string
  /** By which its member has chosen it: the copy has another. */
  name?: string
}

/** The best one first. Its memory card may be missing at times, and be there again later. */
function getStorageRoots() {
  const folders = phoneBridge.fileSystem
  if (!folders) console.warn('The phone offers no file system')
  const { externalDataDirectory, dataDirectory, syncedDataDirectory } = folders ?? {}
  return [externalDataDirectory, dataDirectory, syncedDataDirectory].filter(
    (root) => typeof root === 'string',
  )
}

/** The folders of an Android phone that all its apps see, such as that of the pictures. */
export const SHARED_STORAGE = 'file:///storage/emulated/0/'

const ADDRESS = /^[a-z][\w+.-]*:/i

/**
 * Where a file lies below the app's storage root, for whoever keeps it for longer: the root moves
 * with updates of the app. An address outside of it stays whole.
 */
export function toStoredPath(address: string) {
  const root = getStorageRoots().find((one) => address.startsWith(one)) ?? ''
  return address.slice(root.length)
}

export const toStoredAddress = (path: string) =>
  ADDRESS.test(path) ? path : `${getStorageRoots()[0] ?? ''}${path}`

async function resolve<Entry extends PhoneFile | PhoneFolder>(address?: string | null) {
  if (!phoneBridge.fileSystem || !address) throw new Error(`Nothing can be found at "${address}"`)
  return phoneBridge.fileSystem.resolve<Entry>(address)
}

/** Looks below all roots, as the file may have been stored when another one was the best. */
function findStored(address: string) {
  const path = toStoredPath(address)
  const addresses = path === address ? [address] : getStorageRoots().map((root) => root + path)
  return Promise.any(addresses.map((place) => resolve<PhoneFile>(place))).catch(
    ({ errors: [error] }: AggregateError) => {
      throw error
    },
  )
}

const NOT_FOUND = 1

export const isNotFound = (error: unknown) =>
  (error as { code?: unknown } | null)?.code === NOT_FOUND

/** Reads a file that the app has stored, or fails as the phone's file system does. */
export const readStoredFile = async (address: string) => readStored(await findStored(address))

/** An address under which the page may show a stored file. */
export const findPageAddress = async (address: string) => {
  const file = await findStored(address)
  return phoneBridge.fileSystem?.toPageAddress(file) ?? null
}

/** Fails also when there is no such file. */
export async function removeStoredFile(address: string) {
  const entry = await findStored(address)
  await answerOf<void>((...answer) => entry.remove(...answer))
}

/** Sees to it that the app's own copy of a file is gone; what lies elsewhere is the user's. */
export async function deleteStoredFile(address: string) {
  if (toStoredPath(address) === address) return
  try {
    await removeStoredFile(address)
  } catch (error) {
    if (!isNotFound(error)) throw error
  }
}

/** Goes down from one folder to the next, making those that are missing. */
async function createDir(baseDir: PhoneFolder, folders: readonly string[]) {
  let folder = baseDir
  for (const name of folders)
    folder = await answerOf((...answer) => folder.getDirectory(name, { create: true }, ...answer))
  return folder
}

/** Gives the folder at a path below another one, and makes what is missing of it. */
export const ensurePath = async (basePath?: string | null, path?: string | null) =>
  createDir(await resolve<PhoneFolder>(basePath), path ? path.split('/') : [])

/** Some cameras add a question mark and the time to the address. */
const extensionOf = (address: string) => getExtension(address.split('?')[0]?.split('/').at(-1))

export async function readStored(entry: PhoneFile): Promise<CaptureResult> {
  return { file: await answerOf<File>((...answer) => entry.file(...answer)), uri: entry.nativeURL }
}

/**
 * Told each place where a file may lie from now on, before it gets there: a phone may end the app on the way. The
 * first one is where the phone has put it.
 */
export type TellPlace = (address: string) => unknown

interface SaveOptions {
  extension?: string
  root?: string
  /** For what only the app holds: it is moved, and takes no room twice. */
  tellPlace?: TellPlace
}

export const buildSaveFile =
  (FirebaseUtil: Services['FirebaseUtil'], $log: Services['$log']) =>
  /** Copies the file below the app's storage root, or another one, under a new name that no other file has. */
  async (
    path: string | null | undefined,
    address: string,
    { extension = extensionOf(address), root = getStorageRoots()[0], tellPlace }: SaveOptions = {},
  ) => {
    const name = `${FirebaseUtil.generateKey()}.${extension}`
    $log.debug(`saveFile with path: ${path}, name: ${name}`)
    const findBoth = async () => {
      const source = await resolve<PhoneFile>(address)
      return [source, await ensurePath(root, path)] as const
    }
    const [source, folder] = await findBoth().catch((error) => {
      $log.debug(`saveFile failed for fileUri: ${address}`)
      throw toFileError(error)
    })
    const put = (way: 'copyTo' | 'moveTo') =>
      withRoom(() => answerOf<PhoneFile>((...answer) => source[way](folder, name, ...answer)))
    if (!tellPlace) return put('copyTo')
    await tellPlace(folder.nativeURL + name)
    try {
      return await put('moveTo')
    } catch (error) {
      if (isDeviceFull(error)) throw error
      // Such as a file that the phone has still open.
      const copy = await put('copyTo')
      answerOf<void>((...answer) => source.remove(...answer)).catch(() => {})
      return copy
    }
  }
