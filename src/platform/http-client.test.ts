/*
 * Checks which HTTP statuses `sendHttpRequest` gives as an answer and which as an error. A made-up
 * request runs its events inside `send`, so no network is involved.
 */
import { lastValueFrom } from 'rxjs'
import { expect, it } from 'vitest'
import { sendHttpRequest } from './http-client'

/** A call that the browser ends like one with an answer. */
function endWith(status: number) {
  const xhr = new XMLHttpRequest()
  // Own properties, because an XMLHttpRequest lets nobody assign to these two.
  Object.defineProperties(xhr, { status: { value: status }, readyState: { value: 4 } })
  xhr.send = () => {
    // With status 0 this event passes, as it is no `download_load`; the load after it then fails
    // the stream.
    xhr.upload.dispatchEvent(new ProgressEvent('progress'))
    xhr.dispatchEvent(new ProgressEvent('load'))
  }
  return xhr
}

it.each([
  [0, 'error'],
  [200, 'answer'],
  [204, 'answer'],
  [304, 'error'],
  [500, 'error'],
])('takes status %s for an %s', async (status, expected) => {
  const call = sendHttpRequest({
    url: 'https://files.test/roof',
    createXHR: () => endWith(status),
    includeUploadProgress: true,
  })
  const outcome = await lastValueFrom(call).then(
    () => 'answer',
    (error) => (error.status === status ? 'error' : error),
  )
  expect(outcome).toBe(expected)
})
