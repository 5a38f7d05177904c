/*
 * Tests the user class in an injector that holds the account records and stubs for the queue and
 * for HTTP requests. The tests share one user, 'u1', and check what its methods send or which
 * database path they touch.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { domainMixinsModule } from '~/domain/entities/mixins'
import { buildTestInjector } from '~/domain/entities/test-injector'
import { accountRecordsModule } from '.'

const addTask = vi.fn()
const requestWithAuth = vi.fn()
const { get } = buildTestInjector({
  modules: [domainMixinsModule, accountRecordsModule],
  services: { FirebaseQueueService: { addTask }, fetchUtils: { requestWithAuth } },
})
const User = get('UserDomain')
const user = new User({ $id: 'u1', displayName: 'Ada' })
await get('DomainBootstrapper').loaded()
const database = get('FirebaseUtil')

// The stubs are shared, so their calls are cleared before each test. Vitest runs the returned
// function after the test, which puts the spied database methods back.
beforeEach(() => {
  vi.clearAllMocks()
  return () => vi.restoreAllMocks()
})

describe('a user', () => {
  // The middle row has both forms of the token, and token wins over _token.
  it.each([
    ['text', 'text'],
    [{ token: 'new', _token: 'old' }, 'new'],
    [{ _token: 'old' }, 'old'],
  ])('adds and removes the push token %j', (given, sent) => {
    user.addPushToken(given)
    user.removePushToken(given)
    expect(
      addTask.mock.calls.map(([{ method, token }, userId]) => [method, token, userId]),
    ).toEqual([
      ['users/notifications/mobile-push/tokens/add', sent, 'u1'],
      ['users/notifications/mobile-push/tokens/remove', sent, 'u1'],
    ])
  })

  it.each([
    [true, 'PUT'],
    [false, 'DELETE'],
  ])('switches mail to %s', (enable, method) => {
    user.updateEmailNotifications(enable)
    expect(requestWithAuth).toHaveBeenCalledWith(
      expect.stringMatching(/\/api\/users\/u1\/notifications\/email$/),
      expect.objectContaining({ method }),
    )
  })

  it.each([
    [async () => true, true],
    [async () => null, false],
    [() => Promise.reject(new Error('denied')), false],
  ])('is a member where an entry says so', async (read, isMember) => {
    // The membership lookup reads through this method: a found entry means a member, while null
    // and a refused read both mean none.
    vi.spyOn(database, 'read').mockImplementation(read as never)
    expect(await user.isMemberOfOrg('o1')).toBe(isMember)
  })

  it('marks its latest conversation and priority as read', () => {
    // The result does not matter here, as the test looks at the paths alone.
    const set = vi.spyOn(database, 'set').mockReturnValue(null as never)
    user.updateLatestConversation()
    user.updateLatestPriority()
    expect(set.mock.calls.map(([path]) => (path as string[]).join('/'))).toEqual([
      'users-metrics/u1/data/latestConversation/isRead',
      'users-metrics/u1/data/latestPriority/isRead',
    ])
  })

  it('counts its read comments beside the conversation', () => {
    // A database reference turns into its full address as text, so the pattern matches the end of
    // it.
    expect(String(User.getCommentsRef('u1', 'c1'))).toMatch(
      /users-meta\/u1\/links\/conversation-metrics\/c1\/readComments$/,
    )
    // A new relation record has its default count before anything is stored.
    expect(new (get('UserTaskMetricsDomain'))().readComments).toBe(0)
  })
})
