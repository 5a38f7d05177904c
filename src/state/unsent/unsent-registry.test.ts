/*
 * Opens several registries in one page, which reach each other over the broadcast channel as tabs
 * would, with a fake IndexedDB for what closed tabs have left. The sources are plain subjects, so
 * a test can change the work of one tab while another is asking. The channels are not closed
 * between tests: earlier tabs go on answering later ones, and what they still hold can turn up
 * there.
 */
import 'fake-indexeddb/auto'
import { BehaviorSubject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { memberKey } from '~/core-utilities/storage'
import type { RootState } from '~/state/root-state'
import { createEngine, takeUpStoredWork } from '../persistence'
import { UnsentRegistry } from './unsent-registry'
import type { UnsentSource, UnsentWork } from './unsent-work'

const work = (id: string, more?: Partial<UnsentWork>): UnsentWork => ({
  kind: 'photo',
  id,
  userId: 'ann',
  status: 'waiting',
  ...more,
})

const dispatch = vi.fn()
const openTab = (...sources: UnsentSource[]) => {
  const getState = () => ({ notes: { list: [], mode: 'ready' } })
  return new UnsentRegistry({ dispatch, getState } as never, sources)
}

beforeEach(() => provideSignedInUserId(() => 'ann'))

it('shows members what is theirs, and has every feature send though another one fails', async () => {
  const photos$ = new BehaviorSubject([work('1', { userId: 'bo' })])
  const fail = () => {
    throw new Error('No network')
  }
  const send = vi.fn()
  // The failing source comes first, so its error would keep the second from sending if the
  // registry did not settle each on its own.
  const tab = openTab({ work$: photos$, send: fail }, { work$: new BehaviorSubject([]), send })
  expect(tab.getAll()).toEqual([])
  photos$.next([work('1'), work('2', { userId: 'bo' })])
  expect(tab.getAll()).toEqual([work('1')])
  await tab.send()
  expect(send).toHaveBeenCalledOnce()
  // Empties this tab, or its photo would be in its answers to the next tests.
  photos$.next([])
})

it('has other tabs store what only they hold before another member gets the device', async () => {
  const photos$ = new BehaviorSubject([work('1')])
  let isStored = false
  const keep = async () => {
    // Longer than the 400 ms pause after a call: the asking tab has to see that an answer is owed
    // and wait another round.
    await new Promise((resolve) => setTimeout(resolve, 600))
    isStored = true
  }
  openTab({ work$: photos$, keep })
  const here = openTab({ work$: new BehaviorSubject([]) })
  expect([await here.keep('ann'), isStored]).toEqual([true, true])
  photos$.next([])
  expect(await here.keep('ann')).toBe(false)
})

it('tells before a logout what no tab could send, and what closed ones have left', async () => {
  // "sent soon" is still moving when the first answers come, and disappears after a second. Until
  // then no answer counts as quiet, so `finish` has to go on asking.
  const photos$ = new BehaviorSubject([work('sent soon', { status: 'moving' }), work('refused')])
  const send = () => setTimeout(() => photos$.next([work('refused')]), 1000)
  openTab({ work$: photos$, send })
  const twins$ = new BehaviorSubject([work('refused')])
  // The stored notes below have no mode. That "ready" comes out as the refusal shows that the
  // stored slice is laid over this tab's own rather than replacing it.
  const readNotes = ({ notes }: { notes: { list: string[]; mode: string } }) =>
    notes.list.map((id) => work(id, { kind: 'message', refusal: notes.mode }))
  const findIn = (state: RootState) => readNotes(state as never)
  const here = openTab({ work$: twins$, findIn })
  await createEngine(memberKey('ann', 'state')).save({ notes: { list: ['of a closed tab'] } })

  const left = await here.finish()
  expect(dispatch).toHaveBeenCalledWith(takeUpStoredWork())
  // "refused" is held by both tabs but listed once, by kind and id. Stored work that no tab holds
  // comes first.
  expect(left).toEqual([
    work('of a closed tab', { kind: 'message', refusal: 'ready' }),
    work('refused'),
  ])
})

it('tells of what was begun and is still open only before a logout', async () => {
  const here = openTab({ work$: new BehaviorSubject([]) })
  // Filters by kind because work from the test before is still held and stored. All tabs share
  // this page and report the same open entry, which comes out as one.
  const findOpen = async () => (await here.findLeft()).filter(({ kind }) => kind === 'entry')
  const endWork = addWorkPlace(() => true)
  expect([await findOpen(), here.getAll()]).toMatchObject([[{ userId: 'ann' }], []])
  endWork()
  expect(await findOpen()).toEqual([])
})
