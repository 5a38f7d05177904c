/*
 * Puts plugins that work in memory where `cordova-bridge.ts` looks for them. They share one map of
 * files: the camera and the file chooser add to it, the file system reads and changes it, and
 * transfers upload from it or download into it over `fetch`. `installFakePhone` sets the plugins
 * on the window and on `navigator` and also hands them to the test, along with records of what was
 * opened and which pushes were finished. The test must call `remove` afterwards, or the plugins
 * stay for whatever runs next in the same page.
 */
import type { PluginGlobals, PluginNavigator } from './cordova-bridge'
import { type PhoneFile, type PhoneFolder, readBytes } from './files'
import type { CapturedFile } from './phone-bridge'
import type { PushPlugin } from './push-plugin'
import type { TransferPlugin } from './transfer-plugin'

export const FAKE_ROOT = 'file:///data/'
/** The storage that all apps of the phone share. */
export const FAKE_SHARED = 'file:///storage/emulated/0/'
/** How the page sees the phone's files. */
const PAGE_ROOT = `${location.origin}/__cdvfile_root__/`

const NOT_FOUND = { code: 1, message: 'Not found' }

/** Files by address; a folder is an address that ends in "/" and holds nothing itself. */
class FakeFiles extends Map<string, File | null> {
  /**
   * An arrow function keeps its `this` when it is handed out alone as `resolveLocalFileSystemURL`.
   */
  resolve = (url: string, succeed: (entry: never) => void, fail: (error: unknown) => void) => {
    // Addresses made by `toInternalURL` are understood as well: they are turned back into native
    // ones before the search.
    const address = url.replace(PAGE_ROOT, 'file:///')
    const folder = address.endsWith('/') ? address : `${address}/`
    if (this.has(folder)) succeed(this.folder(folder) as never)
    else if (this.has(address)) succeed(this.file(address) as never)
    else fail(NOT_FOUND)
  }

  private entry(address: string) {
    return {
      name: address.split('/').filter(Boolean).at(-1) ?? '',
      nativeURL: address,
      toInternalURL: () => address.replace('file:///', PAGE_ROOT),
      remove: (succeed: () => void) => {
        this.delete(address)
        succeed()
      },
    }
  }

  /**
   * The entry holds only the address and looks into the map at each call, so it sees what was
   * written after it was made.
   */
  private file(address: string): PhoneFile {
    const copyTo: PhoneFile['copyTo'] = (folder, name, succeed) => {
      const copy = folder.nativeURL + name
      const original = this.get(address) as File
      // A File's name cannot be changed, so the copy is a new one around the same content, with
      // its type kept.
      this.set(copy, new File([original], name, { type: original.type }))
      succeed(this.file(copy))
    }
    return {
      ...this.entry(address),
      file: (succeed) => succeed(this.get(address) as File),
      copyTo,
      moveTo: (folder, name, succeed, fail) => {
        const giveUp = (copy: PhoneFile) => {
          // The original goes only once the copy is there.
          this.delete(address)
          succeed(copy)
        }
        copyTo(folder, name, giveUp, fail)
      },
      createWriter: (succeed) => {
        const writer: Parameters<typeof succeed>[0] = {
          write: (content) => {
            // Writing replaces the whole content and adds nothing to the old.
            this.set(address, new File([content], this.entry(address).name))
            // Called before `write` returns, so `onwrite` must be set first, as `writeFile` does.
            writer.onwrite?.()
          },
        }
        succeed(writer)
      },
    }
  }

  private folder(address: string): PhoneFolder {
    return {
      ...this.entry(address),
      getDirectory: (name, { create }, succeed, fail) => {
        const inner = `${address}${name}/`
        // A folder's value is null, so its existence is tested with `has`, not `get`.
        if (create && !this.has(inner)) this.set(inner, null)
        if (this.has(inner)) succeed(this.folder(inner))
        else fail(NOT_FOUND)
      },
      getFile: (name, { create }, succeed, fail) => {
        const inner = address + encodeURIComponent(name)
        // A file that exists keeps its content even when `create` is set.
        if (create && !this.has(inner)) this.set(inner, new File([], name))
        if (this.has(inner)) succeed(this.file(inner))
        else fail(NOT_FOUND)
      },
    }
  }
}

/** A plugin that sends files of the phone over the real network. */
const buildTransfers = (files: FakeFiles): TransferPlugin =>
  class {
    /**
     * One for each transfer object. Once aborted it stays so, and a later `fetch` with its signal
     * fails at once.
     */
    private readonly controller = new AbortController()
    onprogress?: (event: ProgressEvent) => void

    abort() {
      this.controller.abort()
    }

    upload: InstanceType<TransferPlugin>['upload'] = async (
      address,
      url,
      succeed,
      fail,
      options,
    ) => {
      const { headers, httpMethod } = options as { headers: HeadersInit; httpMethod: string }
      const body = files.get(address)
      // A missing address and a folder, whose value is null, both end here.
      if (!body) return fail({ code: 1 })
      const { signal } = this.controller
      try {
        const bytes = await readBytes(body)
        const answer = await fetch(url, { method: httpMethod, headers, body: bytes, signal })
        if (answer.ok) succeed({ responseCode: answer.status, bytesSent: bytes.byteLength })
        else fail({ code: 3, http_status: answer.status })
      } catch (exception) {
        fail({ code: 3, exception })
      }
    }

    download: InstanceType<TransferPlugin>['download'] = async (url, address, succeed, fail) => {
      try {
        const answer = await fetch(url, { signal: this.controller.signal })
        if (!answer.ok) return fail({ code: 3, http_status: answer.status })
        files.set(address, new File([await answer.arrayBuffer()], address.split('/').at(-1) ?? ''))
        // Looks the new file up again, so that the caller receives a file entry, not the bare
        // content.
        files.resolve(address, succeed, fail)
      } catch (exception) {
        fail({ code: 3, exception })
      }
    }
  }

/** The plugin for pushes, and what a test does in the place of the phone's push service. */
function buildPushes() {
  const handlers = new Map<string, ((message: never) => void)[]>()
  const finished: number[] = []
  const plugin: PushPlugin = {
    init() {
      // Only the latest registration hears of anything.
      handlers.clear()
      return {
        on: (event: string, handler: (message: never) => void) =>
          void handlers.set(event, [...(handlers.get(event) ?? []), handler]),
        // Calls neither callback; the test reads the ids from `finished`.
        finish: (_succeed, _fail, id) => void finished.push(id),
      }
    },
  }
  // Runs the handlers at once, in the order of their registration. An event that nobody listens
  // for is dropped.
  const send = (event: string, message: object) => {
    for (const handler of handlers.get(event) ?? []) handler(message as never)
  }
  return { plugin, finished, send }
}

/**
 * A phone for tests: it puts working plugins where the real ones stand, with a camera that always
 * sees the same. Tests replace single operations to make them fail. `remove` takes all away again.
 */
export function installFakePhone() {
  const files = new FakeFiles([
    [FAKE_ROOT, null],
    [FAKE_SHARED, null],
  ])
  // The same name gives the same address, so a second shot replaces the first.
  const shoot = (name: string, type: string) => {
    const address = `file:///cache/${name}`
    files.set(address, new File(['content'], name, { type }))
    return address
  }
  const opened: { address: string; mimeType: string }[] = []
  const pushes = buildPushes()

  const globals = {
    cordova: {
      file: { externalDataDirectory: null, dataDirectory: FAKE_ROOT },
      plugins: {
        fileOpener2: {
          open(address, mimeType, { success }) {
            opened.push({ address, mimeType })
            success()
          },
        },
      },
    },
    chooser: {
      getFileMetadata: async () => ({
        uri: shoot('document:31', 'application/pdf'),
        name: 'plan.pdf',
      }),
    },
    device: { version: '14' },
    FileTransfer: buildTransfers(files),
    Keyboard: { hide() {}, hideFormAccessoryBar() {}, disableScroll() {} },
    PushNotification: pushes.plugin,
    resolveLocalFileSystemURL: files.resolve,
    StatusBar: { overlaysWebView() {}, styleLightContent() {}, hide() {}, show() {} },
  } satisfies PluginGlobals

  const video: CapturedFile = {
    fullPath: '/cache/clip.mp4',
    size: 600,
    getFormatData: (succeed) => succeed({ duration: 3, width: 640, height: 480 }),
  }
  const services = {
    camera: { getPicture: (succeed) => succeed(shoot('photo.jpg', 'image/jpeg')) },
    connection: { type: 'wifi' },
    device: {
      capture: {
        captureVideo(succeed) {
          shoot('clip.mp4', 'video/mp4')
          succeed([video])
        },
      },
    },
    splashscreen: { hide() {} },
  } satisfies PluginNavigator

  // Defines the members instead of assigning them, because `navigator` has read-only ones such as
  // `connection`. They must be configurable to be deleted again, and writable for tests that
  // replace them.
  const put = (target: object, members: object) => {
    for (const [name, value] of Object.entries(members))
      Object.defineProperty(target, name, { value, configurable: true, writable: true })
    return () => {
      for (const name of Object.keys(members)) Reflect.deleteProperty(target, name)
    }
  }
  const removals = [put(globalThis, globals), put(navigator, services)]
  // The nested objects are the installed ones, so replacing `Keyboard.hide` here reaches the app.
  // Replacing `Keyboard` itself changes only this returned object.
  return {
    ...globals,
    navigator: services,
    files,
    opened,
    pushes,
    remove() {
      for (const remove of removals) remove()
    },
  }
}
