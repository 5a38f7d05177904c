/*
 * Runs the reducer alone, without a store or epics, to check when a sync replaces the messages
 * held and whose read count wins over the device's copy.
 */
import { expect, it } from 'vitest'
import type { ChatMessage } from '~/comments/chat-records'
import { chatMessages, reduxList, updateReadCount } from './messages'

const { initList, hydrateList, loadSuccess, loadPageSuccess, syncListSuccess } = reduxList.actions
const meta = { parentId: 't1' }

const say = (from: number, to: number) =>
  Object.fromEntries(
    Array.from({ length: to - from }, (_, index) => {
      const id = `m${from + index}`
      return [id, { id, type: 'TEXT', date: from + index } as ChatMessage]
    }),
  )

const open = (count: number) =>
  [
    initList(meta),
    loadSuccess({ list: say(0, count) }, meta),
    loadPageSuccess({ hasMore: false, currentPage: 0, total: count }, meta),
  ].reduce(chatMessages, chatMessages(undefined, { type: 'start', payload: null }))

it.each([
  [20, 19, 39],
  [20, 20, 20],
  // The server was asked for a whole page, which then holds some of these.
  [5, 15, 20],
])('shows no gap between %i messages held and %i that came since', (held, news, shown) => {
  // Ids from m1000 on never meet those that `open` counts from m0, so all are news: 19 join the 20
  // held and make 39, while 20 fill a page and replace them.
  const list = say(1000, 1000 + news)
  const answer = { isFiltered: false, currentPage: 1, hasMore: true, total: 1000, list }
  const state = chatMessages(open(held), syncListSuccess(answer, meta))
  expect([Object.keys(state.list).length, state.hasMore]).toEqual([shown, true])
})

it('takes no older word for what has been read', () => {
  // This copy has no read count but a total of 3: the total is taken over, the count of 2 stays.
  const kept = open(3)
  const state = [
    initList(meta),
    updateReadCount({ readCount: 2 }, meta),
    hydrateList(kept, meta),
  ].reduce(chatMessages, chatMessages(undefined, { type: 'start', payload: null }))
  expect(state).toMatchObject({ readCount: 2, isLoadingReadCount: false, total: 3 })
})
