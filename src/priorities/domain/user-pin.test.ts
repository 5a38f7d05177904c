/*
 * Runs the pin's domain class against a sample app with a server of its own, and compares what a
 * toggle resolves with to what the server then holds. One app serves all tests, so each opens a
 * different task and leaves the others' pins alone. Changes made elsewhere are written straight to
 * the server.
 */
import { beforeAll, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { USER_PRIORITY } from '~/priorities/user-priority'

const { AUTO_PINNED, PINNED } = USER_PRIORITY

let app: SampleApp

beforeAll(async () => {
  app = await startSampleApp()
  // The real fetch is taken before the stub replaces it; otherwise the stub would call itself
  // without end. Requests to the page's own origin are sent on to the sample server, and other
  // addresses pass unchanged.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
    fetch(url.replace(location.origin, app.server.url), init),
  )
  // Vitest runs a function returned from beforeAll as the teardown, so the app stops after the
  // last test.
  return app.stop
})

const open = (name: string) => {
  const task = { id: app.idOf('tasks', name), collection: 'tasks' }
  // The user's id followed directly by the task's, as constructId builds it. If that order
  // changed, stored() would read an empty place.
  const place = `user-priorities/${app.userId}${task.id}`
  const pins = app.get('UserPinDomain')
  return {
    toggle: () => pins.togglePin(task),
    isKnown: () => app.get('$domainCache').get('user-priorities', app.userId + task.id) !== null,
    stored: () => app.server.read(place) as { priority: number } | null,
    /** As the home does it, of which this device's records hear nothing. */
    write: (pin: object | null) =>
      app.server.write({
        [place]: pin && {
          user: { id: app.userId, collection: 'users' },
          target: task,
          dateCreated: 1,
          lastUpdated: 1,
          ...pin,
        },
      }),
  }
}

// Goes through both ways of pinning: with no record, toggle creates one; with a pin that the
// server does not want, it deletes it.
it('a task is pinned and unpinned, whatever was removed elsewhere meanwhile', async () => {
  const { toggle, stored, write, isKnown } = open('Clear the ditch')
  expect(await toggle()).toBe(true)
  expect(stored()).toMatchObject({ priority: PINNED, target: { collection: 'tasks' } })
  expect(await toggle()).toBe(false)
  expect(stored()).toBeNull()
  await toggle()
  write(null)
  // Waits until the removal has reached the cache. The next toggle then has to create the pin anew
  // rather than change one that is gone.
  await vi.waitFor(() => expect(isKnown()).toBe(false))
  expect(await toggle()).toBe(true)
  expect(stored()).toMatchObject({ priority: PINNED })
})

// Taking the pin off falls back to serverPriority. As that is AUTO_PINNED, the record is changed
// and stays, where the test above sees it deleted.
it('a pin that is taken off what the server finds important leaves it so', async () => {
  const { toggle, stored, write } = open('Order 400 m of guy wire, 16 mm')
  write({ priority: AUTO_PINNED, serverPriority: AUTO_PINNED })
  expect(await toggle()).toBe(true)
  expect(stored()).toMatchObject({ priority: PINNED, serverPriority: AUTO_PINNED })
  expect(await toggle()).toBe(false)
  expect(stored()).toMatchObject({ priority: AUTO_PINNED })
})

// The fault strikes once, so the first toggle fails and the second gets through. That the second
// resolves with true shows that the refused level was not kept: from PINNED it would have gone the
// other way.
it('a refused pin is asked for again by the next press', async () => {
  const { toggle, stored, write } = open('As-built drawings')
  write({ priority: AUTO_PINNED, serverPriority: AUTO_PINNED })
  app.server.addFault({ path: '/api/user-priorities', status: 500, times: 1 })
  await expect(toggle()).rejects.toBeDefined()
  expect(stored()).toMatchObject({ priority: AUTO_PINNED })
  expect(await toggle()).toBe(true)
  expect(stored()).toMatchObject({ priority: PINNED })
})
