/*
 * Runs both read-mark epics against two subjects that stand for the number of comments in a
 * channel and the number read. Setting the read count feeds straight back into what the epics
 * observe, so every mark is visible in read$ at once.
 */
import { BehaviorSubject, map } from 'rxjs'
import { expect, it } from 'vitest'
import { chatServices } from '~/comments/chat-services'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { buildTestStore } from '~/state/epics/test-store'
import { messageStored, type OutgoingMessage } from './outbox'
import { markOwnMessageRead, onMarkCommentsRead } from './read-marks'

it('marks own messages read once they are counted, and none of others before them', async () => {
  provideSignedInUserId(() => 'ines')
  const comments$ = new BehaviorSubject(5)
  const read$ = new BehaviorSubject(3)
  const follow = (count$: BehaviorSubject<number>) => ({
    observe: () => count$.pipe(map((count) => ({ val: () => count }))),
    set: async (count: number) => count$.next(count),
  })
  const UserDomain = { getCommentsRef: () => follow(read$) }
  const ConversationDomain = { getCommentCountRef: () => follow(comments$) }
  Object.assign(chatServices.dependencies, { UserDomain, ConversationDomain })
  const epics = [onMarkCommentsRead, markOwnMessageRead]
  const { dispatch } = buildTestStore(() => ({}), epics, { UserDomain })
  const store = () =>
    dispatch(messageStored({ sent: { channel: 't1' } as OutgoingMessage, model: {} as never }))

  // Five comments and three read: one's own message moves the mark to 4, not 5, so one of the
  // others stays unread.
  store()
  expect(read$.value).toBe(4)
  read$.next(5)
  store()
  store()
  expect(read$.value).toBe(5)
  // Two stored messages wait here. The sixth comment settles the first, and the seventh settles
  // the second.
  comments$.next(6)
  expect(read$.value).toBe(6)
  comments$.next(7)
  expect(read$.value).toBe(7)
})
