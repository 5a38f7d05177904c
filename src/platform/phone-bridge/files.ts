import { answerOf } from './callbacks'

type Succeed<Result> = (result: Result) => void
type Fail = (error: unknown) => void

interface PhoneEntry {
  readonly name: string
  /** Where it lies, for the phone's own services. */
  readonly nativeURL: string
  /** An address that an Android app's page may show; `toURL` gives the native one, which it may not. */
  toInternalURL(): string
  remove(succeed: () => void, fail: Fail): void
}

interface PhoneWriter {
  onwrite?: (() => void) | null
  onerror?: Fail | null
  write(content: Blob): void
}

/** Entries of the phone's file system, as its plugin gives them. */
export interface PhoneFile extends PhoneEntry {
  file(succeed: Succeed<File>, fail: Fail): void
  createWriter(succeed: Succeed<PhoneWriter>, fail: Fail): void
  copyTo(folder: PhoneFolder, name: string, succeed: Succeed<PhoneFile>, fail: Fail): void
  moveTo: PhoneFile['copyTo']
}

export interface PhoneFolder extends PhoneEntry {
  getDirectory(
    name: string,
    options: { create: boolean },
    succeed: Succeed<PhoneFolder>,
    fail: Fail,
  ): void
  getFile(name: string, options: { create: boolean }, succeed: Succeed<PhoneFile>, fail: Fail): void
}

export interface PhoneFileSystem {
  readonly externalDataDirectory?: string | null
  readonly dataDirectory?: string | null
  readonly syncedDataDirectory?: string | null
  /** What the user sees of the app's files, on iOS only. */
  readonly documentsDirectory?: string | null
  /** Finds the file or folder at an address. */
  resolve<Entry extends PhoneFile | PhoneFolder>(address: string): Promise<Entry>
  /** The address by which the page may show a file. */
  toPageAddress(file: PhoneFile): string
}

/** The files that a phone gives are no real ones: only a reader can read them. */
export const readBytes = (file: File) =>
  answerOf<ArrayBuffer>((succeed, fail) => {
    const reader = new FileReader()
    reader.onload = () => succeed(reader.result as ArrayBuffer)
    reader.onerror = () => fail(reader.error)
    reader.readAsArrayBuffer(file)
  })

export async function writeFile(file: PhoneFile, content: Blob) {
  const writer = await answerOf<PhoneWriter>((...answer) => file.createWriter(...answer))
  await answerOf<void>((succeed, fail) => {
    writer.onwrite = () => succeed()
    writer.onerror = fail
    writer.write(content)
  })
}
