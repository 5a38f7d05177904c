/*
 * Keeps a summary of the notes in the store under `system`: whether their button shows, how many
 * there are, and one state. Four actions feed it, and `getNotifications` hands the whole slice to
 * readers.
 */
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import type { RootState } from '~/state/root-state'
import { hideButton, showButton, updateSize, updateState } from './actions'
import type { NoteState } from './note'

/** What the rest of the app sees of the notes. */
interface NotificationState {
  showButton: boolean
  size: number
  /** Of the most urgent note. */
  state: NoteState | null
}

declare module '~/state/root-state' {
  interface RootState {
    system: NotificationState
  }
}

const INITIAL_STATE: NotificationState = { showButton: false, size: 0, state: null }

/**
 * Each case replaces one field and copies the rest, so a size of 0 does not hide the button by
 * itself; that takes `hideButton`.
 */
const reduce = reduceCases<NotificationState>([
  on(showButton, (notifications) => ({ ...notifications, showButton: true })),
  on(hideButton, (notifications) => ({ ...notifications, showButton: false })),
  on(updateSize, (notifications, { size }) => ({ ...notifications, size })),
  on(updateState, (notifications, { state }) => ({ ...notifications, state })),
])

export const system = (
  notifications: NotificationState = INITIAL_STATE,
  action: ReduxAction,
): NotificationState => reduce(notifications, action)

export const getNotifications = ({ system }: RootState) => system
