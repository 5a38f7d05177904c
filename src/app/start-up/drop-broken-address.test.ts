/*
 * Opens the app at readable and unreadable addresses, and expects the first kind to stay and the
 * second to be emptied.
 */
import { expect, it } from 'vitest'
import { dropBrokenAddress } from './drop-broken-address'

// A lone % in the query is kept, as only path and anchor are decoded; in "?next=a#50%" it belongs
// to the anchor.
it.each([
  ['#/app/tasks/a%20b', '#/app/tasks/a%20b'],
  ['#/app/settings?x=%', '#/app/settings?x=%'],
  ['#/app/tasks/a%2', ''],
  ['#/app/settings?next=a#50%', ''],
  ['#//app/settings', ''],
  ['#/\\app', ''],
  ['', ''],
])('starts the app at "%s" with the address "%s"', (opened, kept) => {
  history.replaceState(null, '', opened)
  dropBrokenAddress()
  expect(location.hash).toBe(kept)
})
