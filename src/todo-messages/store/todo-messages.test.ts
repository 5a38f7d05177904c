/*
 * Checks the to-do reducer, the refusal epic and the filling of texts. Most tests fold actions
 * through the real reducer, starting from undefined and thus from the initial state, and compare
 * the resulting list and updates. Messages pass through the list's own parseList, which needs
 * $translate, so the injector runs before each test. The refusal test alone builds a store, since
 * there the order of the actions matters.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { english } from '~/i18n/en'
import { formatMessage } from '~/platform/translation/message-format'
import { SyncStatus } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import { loadStoredState } from '~/state/persistence'
import { buildMessageParams } from '~/todo-messages/message-texts'
import type { TodoMessage } from '~/todo-messages/todo-message'
import { onRefusal } from './epics'
import { userTodos as reduce } from './reducer'
import type { UserTodosState } from './selectors'
import { injector, userTodoActions, userTodoList } from './user-todo-list'

const texts: Record<string, string> = english
/**
 * Fills the real English texts. A key without a text comes back as itself, so a wrong key shows in
 * the compared message.
 */
const $translate = {
  isReady: () => true,
  text: (key: string, params?: object) => formatMessage(texts[key] ?? key, params),
}

const TEXTS = 'organizations.invites.invitee'

/**
 * `change` is spread last and replaces whole fields: a given `data` or `actions` is not merged
 * with the one here.
 */
const invitation = (change: Partial<TodoMessage> = {}): TodoMessage => ({
  id: 'm1',
  type: 'invite',
  msg: `${TEXTS}.message`,
  data: { inviter: { value: 'Ada' }, organization: { value: 'Smith & Sons' } },
  actions: {
    accept: {
      id: 'accept',
      type: 'yes',
      msg: 'action.accept.label',
      selectedMsg: `${TEXTS}.accepted.message`,
    },
    ok: { id: 'ok', type: 'ok', msg: 'action.ok.label' },
  },
  selectedAction: null,
  ...change,
})

const { options } = userTodoList
/**
 * Takes the way of a loaded list, so the messages are already translated and tagged when a test
 * begins.
 */
const load = (...messages: TodoMessage[]) =>
  reduce(undefined, userTodoActions.loadSuccess({ list: options.parseList(messages) }))
const ACCEPTED = 'You have accepted the invitation to join Smith & Sons.'

beforeEach(() => {
  // Whatever service is asked for, the answer is $translate, the one dependency that the list has.
  const run = injector as unknown as (services: object) => void
  run({ get: () => $translate })
})

it('an answer shows its own words at once, and after the server has taken it', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const choice = userTodoActions.selectAction({ id: 'm1', actionId: 'accept' })
  const chosen = reduce(load(invitation()), choice)
  expect(chosen).toMatchObject({
    list: { m1: { message: ACCEPTED, selectedAction: 'accept', tagName: 'invite' } },
    updates: { m1: { status: SyncStatus.PENDING } },
  })
  // toBe asks for the very same object: a refused choice must not even make a copy. Both tries
  // warn once, hence two warnings below.
  expect(reduce(chosen, choice)).toBe(chosen)
  expect(reduce(chosen, userTodoActions.selectAction({ id: 'm1', actionId: 'x' }))).toBe(chosen)
  expect(warn).toHaveBeenCalledTimes(2)

  // The server's message comes with the accepted text as its own `msg`, so translating it gives
  // the words that the choice had shown already.
  const model = invitation({ msg: `${TEXTS}.accepted.message`, selectedAction: 'accept' })
  const sent = { id: 'm1', syncTime: 1 }
  // The two states of one request, applied in turn to the chosen state; the second brings the
  // model that replaces the held message.
  const taken = [
    userTodoActions.updateSyncStatus({ ...sent, syncStatus: SyncStatus.IN_PROGRESS }),
    userTodoActions.updateSyncStatus({ ...sent, syncStatus: SyncStatus.SUCCESS, model }),
  ].reduce(reduce, chosen)
  expect(taken).toMatchObject({
    list: { m1: { message: ACCEPTED, tagName: 'invite' } },
    updates: {},
  })
})

it('an answer that was not sent goes out after a restart', () => {
  // Two messages but one answer: after the restart m2 must be missing, since it had nothing left
  // to send.
  const chosen = reduce(
    load(invitation(), invitation({ id: 'm2' })),
    userTodoActions.selectAction({ id: 'm1', actionId: 'accept' }),
  )
  const restarted = reduce(undefined, loadStoredState({ todoMessages: { userTodos: chosen } }))
  expect(Object.keys(restarted.list)).toEqual(['m1'])
  // This page still has m1 undecided. The answer that waits must win over it, or the member would
  // be asked again.
  const page = userTodoActions.loadSuccess({ list: options.parseList([invitation()]) })
  expect(reduce(restarted, page)).toMatchObject({
    list: { m1: { selectedAction: 'accept', message: ACCEPTED } },
    updates: { m1: { status: SyncStatus.PENDING } },
  })
})

it('a refused answer is told, and what is still to be decided is read again', () => {
  const $toast = { showI18nMessage: vi.fn() }
  // The reducer wraps its state as the root state does, because the epic reads the slice through
  // getUserTodoList.
  const store = buildTestStore(
    (state: { todoMessages: { userTodos: UserTodosState } } | undefined, action) => ({
      todoMessages: { userTodos: reduce(state?.todoMessages.userTodos, action) },
    }),
    [onRefusal],
    { $toast },
  )
  const refusal = {
    id: 'm1',
    syncTime: 1,
    syncStatus: SyncStatus.UNRECOVERABLE,
    err: { status: 400 },
  }
  // No message is loaded here: the toast and the reload depend on the status alone.
  store.dispatch(userTodoActions.updateSyncStatus(refusal))
  expect($toast.showI18nMessage).toHaveBeenCalledOnce()
  expect(store.names()).toEqual(['UPDATE_SYNC_STATUS', 'LOAD_PAGE'])
})

it('what is read only keeps its words while it goes', () => {
  // The 'ok' action has no selectedMsg, so the text of the invitation must still stand.
  const { list } = reduce(
    load(invitation()),
    userTodoActions.selectAction({ id: 'm1', actionId: 'ok' }),
  )
  expect(list.m1).toMatchObject({
    isDeleting: true,
    message: expect.stringMatching(/invited by Ada/),
  })
})

it('a text is filled with moments, other texts and plain values', () => {
  const logger = { warn: vi.fn() } as never as Parameters<typeof buildMessageParams>[2]
  // Months count from 0, so 2 is March. The moment is built from local parts, 9:05 on the 7th, to
  // match the text expected below.
  const date = new Date(2019, 2, 7, 9, 5).getTime()
  // One entry for each form of parameter. `odd` has none of the known fields, so it becomes '?'
  // and causes the single warning.
  const entries = {
    at: { date, time: true },
    on: { date },
    role: { msg: 'action.ok.label' },
    count: { value: 5 },
    name: 'Ada',
    odd: {},
  }
  expect(buildMessageParams(entries, $translate, logger)).toEqual({
    at: 'Mar 7, 2019 9:05 AM',
    on: 'Mar 7, 2019',
    role: 'OK',
    count: 5,
    name: 'Ada',
    odd: '?',
  })
  expect(logger.warn).toHaveBeenCalledTimes(1)
})
