/*
 * Turns a transfer plugin that reports by callbacks into observables. `send` and `fetch` each give
 * `run` a function that starts their transfer. The plugin object is created on subscribing, so
 * nothing moves before that, and each subscription is a transfer of its own.
 */
import { Observable } from 'rxjs'
import type { FileTransfer, SendOptions } from './phone-bridge'

interface PluginTransfer {
  onprogress?: (event: ProgressEvent) => void
  abort(): void
  upload(
    address: string,
    url: string,
    succeed: (result: object) => void,
    fail: (error: unknown) => void,
    options: object,
    trustAllHosts: boolean,
  ): void
  download(
    url: string,
    address: string,
    succeed: (entry: object) => void,
    fail: (error: unknown) => void,
    trustAllHosts: boolean,
  ): void
}

export type TransferPlugin = new () => PluginTransfer

type Callbacks = [succeed: (result: object) => void, fail: (error: unknown) => void]

/** Reports of progress, and last the result. */
const run = (
  Plugin: TransferPlugin,
  start: (transfer: PluginTransfer, ...ends: Callbacks) => void,
) =>
  new Observable<object>((subscriber) => {
    const transfer = new Plugin()
    let isOver = false
    const end = (tell: () => void) => {
      // Must come before `tell`: completing or failing runs the teardown below, which would
      // otherwise abort a transfer that has ended.
      isOver = true
      tell()
    }
    transfer.onprogress = (event) => subscriber.next(event)
    start(
      transfer,
      (result) =>
        end(() => {
          subscriber.next(result)
          subscriber.complete()
        }),
      (error) => end(() => subscriber.error(error)),
    )
    // Runs after a result, after an error and on unsubscribing; only the last of these can find
    // the transfer still under way.
    return () => {
      if (!isOver) transfer.abort()
    }
  })

export const buildFileTransfer = (Plugin: TransferPlugin): FileTransfer => ({
  send: (address, url, { headers, fileName }: SendOptions) =>
    run(Plugin, (transfer, succeed, fail) =>
      transfer.upload(
        address,
        url,
        succeed,
        fail,
        {
          mimeType: headers['Content-Type'],
          headers,
          fileName,
          chunkedMode: false,
          httpMethod: 'PUT',
        },
        false,
      ),
    ),
  // The plugin's `download` takes the URL first, while its `upload` takes the phone's address
  // first.
  fetch: (url, address) =>
    run(Plugin, (transfer, succeed, fail) => transfer.download(url, address, succeed, fail, false)),
})
