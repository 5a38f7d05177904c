import { defer, map, switchMap } from 'rxjs'
import { isOwnAddress } from '~/core-utilities/file-dialog/file-address'
import { sendHttpRequest } from '~/platform/http-client'
import { sentPiece$ } from '~/platform/http-progress'
import { phoneBridge, readBytes } from '~/platform/phone-bridge'
import type { UploadAuthorization } from './requests'
import { startInTurn } from './start-in-turn'
import { startTransfer } from './transfer'

export interface TransferRequest extends UploadAuthorization {
  file: File
  /** Where the phone has the file. */
  fileUri: string | null
}

/** Sends the signed headers alone: of a body with a type, the browser would add that. */
const sendBytes = (bytes: Blob | ArrayBuffer, { url, headers }: TransferRequest) =>
  startInTurn(
    sendHttpRequest({
      method: 'PUT',
      url,
      headers,
      body: bytes instanceof Blob && !headers['Content-Type'] ? new Blob([bytes]) : bytes,
      crossDomain: true,
      responseType: 'text',
      includeUploadProgress: true,
    }),
  ).pipe(map((answer) => (answer.type === 'upload_progress' ? answer.originalEvent : answer)))

/**
 * A phone sends a file from where it lies, so that it needs no room in the page. It would wrap a file
 * without a type in a form, and storage would keep the form.
 */
function sendFromPhone(request: TransferRequest) {
  const { file, fileUri, url, headers, key } = request
  const { fileTransfer } = phoneBridge
  return fileTransfer && fileUri && headers['Content-Type']
    ? fileTransfer.send(fileUri, url, { headers, fileName: key })
    : defer(() => readBytes(file)).pipe(switchMap((bytes) => sendBytes(bytes, request)))
}

export function upload(request: TransferRequest) {
  const transfer = startTransfer(
    phoneBridge.isPresent ? sendFromPhone(request) : sendBytes(request.file, request),
  )
  // What other storage takes says nothing of the server.
  if (isOwnAddress(request.url))
    transfer.observable.subscribe({ next: () => sentPiece$.next(), error() {} })
  return transfer
}
