import type { PluginGlobals, PluginNavigator } from '../../src/platform/phone-bridge/cordova-bridge'
import type { PhoneFile, PhoneFolder } from '../../src/platform/phone-bridge/files'
import type { TransferPlugin } from '../../src/platform/phone-bridge/transfer-plugin'

declare global {
  interface Window {
    /** Reaches the phone outside of the page; see `phone.ts`. */
    askPhone<Answer>(operation: string, ...input: unknown[]): Promise<Answer>
  }
}

// The page's side of a phone's plugins. All that they do, they have the phone do.

const PAGE_ROOT = `${location.origin}/__phone_files__/`
const NOT_FOUND = { code: 1 }

const toEntry = (nativeURL: string) => ({
  nativeURL,
  name: nativeURL.split('/').filter(Boolean).at(-1) ?? '',
  toInternalURL: () => nativeURL.replace('file:///', PAGE_ROOT),
  remove: (succeed: () => void, fail: (error: unknown) => void) => {
    window
      .askPhone<boolean>('remove', nativeURL)
      .then((isGone) => (isGone ? succeed() : fail(NOT_FOUND)))
  },
})

/** What uploads need of them. */
type StoredFile = Omit<PhoneFile, 'createWriter'>
type Folder = Omit<PhoneFolder, 'getFile'>

/**
 * The new address is folder and name simply joined, which needs the folder's final slash. Success
 * hands over a new entry for that address; the entry it was called on keeps the old one, even
 * after a move.
 */
const transfer =
  (operation: 'move' | 'copy', address: string): PhoneFile['copyTo'] =>
  async (folder, name, succeed, fail) => {
    const copy = folder.nativeURL + name
    if (await window.askPhone<boolean>(operation, address, copy)) succeed(toFile(copy) as PhoneFile)
    else fail({ code: 10 })
  }

const toFile = (address: string): StoredFile => ({
  ...toEntry(address),
  async file(succeed, fail) {
    const content = await window.askPhone<string | null>('read', address)
    // Compared with null, since an empty file comes as an empty string and is no failure.
    if (content === null) return fail(NOT_FOUND)
    // The content comes as Base64; `atob` gives one letter for each byte.
    const bytes = Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0))
    succeed(new File([bytes], address.split('/').at(-1) ?? '', { type: 'image/jpeg' }))
  },
  moveTo: transfer('move', address),
  copyTo: transfer('copy', address),
})

const toFolder = (address: string): Folder => ({
  ...toEntry(address),
  // Succeeds without asking the phone whether the folder exists. The slash added here is what
  // `transfer` and `resolveLocalFileSystemURL` rely on.
  getDirectory: (name, _options, succeed) => succeed(toFolder(`${address}${name}/`) as PhoneFolder),
})

class FileTransfer implements InstanceType<TransferPlugin> {
  onprogress?: (event: ProgressEvent) => void

  abort() {}

  upload: InstanceType<TransferPlugin>['upload'] = async (address, url, succeed, fail, options) => {
    const { headers } = options as { headers: object }
    const status = await window.askPhone<number>('send', address, url, headers)
    // An answer from the server outside of 200 to 299 is a failure, too: 503 gives code 3 with the
    // status beside it, while 404 gives the same error as a file that is not there.
    if (status >= 200 && status < 300) succeed({ responseCode: status })
    else fail(status === 404 ? NOT_FOUND : { code: 3, http_status: status })
  }

  download() {}
}

const globals = {
  cordova: { file: { externalDataDirectory: null, dataDirectory: 'file:///data/' } },
  device: { version: '14' },
  FileTransfer,
  async resolveLocalFileSystemURL(url, succeed, fail) {
    const address = url.replace(PAGE_ROOT, 'file:///')
    // Folders are taken as they are; only for a file is the phone asked.
    if (address.endsWith('/')) succeed(toFolder(address) as never)
    else if (await window.askPhone<boolean>('has', address)) succeed(toFile(address) as never)
    else fail(NOT_FOUND)
  },
} satisfies PluginGlobals

const services = {
  camera: {
    getPicture: (succeed: (address: string) => void) =>
      void window.askPhone<string>('shoot').then(succeed),
  },
  connection: {
    // A getter, so that each look tells the present state when the network goes and comes back.
    get type() {
      return navigator.onLine ? 'wifi' : 'none'
    },
  },
} satisfies PluginNavigator

Object.assign(window, globals)
// Chromium has a `navigator.connection` of its own without a setter, so a plain assignment would
// not replace it.
for (const [name, value] of Object.entries(services))
  Object.defineProperty(navigator, name, { value, configurable: true })

// A phone tells this also to those who ask late.
const { addEventListener } = document
// Listeners for `deviceready` are not registered but called once, after the running code. The
// browser's own method has to be taken before this line, or the call below would lead back here
// forever.
document.addEventListener = (type: string, ...rest: [never, never]) => {
  if (type === 'deviceready') setTimeout(rest[0])
  else addEventListener.call(document, type, ...rest)
}
