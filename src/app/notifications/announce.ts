import { TOAST_TYPES, type ToastId, type ToastType } from '~/core-utilities/toast'
import type { Services } from '~/platform/services'
import { type Note, NoteState } from './note'

type Sounds = Services['audioNotificationService']

interface Announcement {
  toast?: ToastType
  play?(sounds: Sounds): Promise<unknown>
}

const ANNOUNCEMENTS: Partial<Record<NoteState, Announcement>> = {
  [NoteState.ERROR]: { toast: TOAST_TYPES.error, play: (sounds) => sounds.playNegative() },
  [NoteState.COMPLETE]: { toast: TOAST_TYPES.success, play: (sounds) => sounds.playPositive() },
}

/** Plays what the note wants to be heard in its state. */
export function playSoundOf({ audio, __noteState: state }: Note, sounds: Sounds) {
  if (!audio?.[state]) return
  // Whether it can be heard is no matter of the work.
  ANNOUNCEMENTS[state]?.play?.(sounds).catch(() => {})
}

const isSettled = ({ __noteState: state, toasts, actions }: Note) =>
  state === NoteState.COMPLETE && toasts?.[state] && !actions?.[state]

/**
 * The note whose toast this one's replaces. Of work that has ended well only the latest is told: one
 * photo after another would fill the screen.
 */
export const findReplaced = (note: Note, notes: Iterable<Note>) =>
  isSettled(note)
    ? [...notes].find((other) => other.__toastId !== undefined && isSettled(other))
    : undefined

interface ToastEvents {
  /** The user has dealt with it. */
  onCloseButton(): void
  /** It has gone, whoever closed it. */
  onClose(): void
}

/** Shows the toast that the note wants in its state, unless it has one; gives its id. */
export function showToastOf(
  note: Note,
  replaces: ToastId | undefined,
  $toast: Services['$toast'],
  { onCloseButton, onClose }: ToastEvents,
): ToastId | undefined {
  const { __noteState: state, __toastId: shown, name, message, toasts, actions } = note
  if (!toasts?.[state] || shown !== undefined) return shown
  return $toast.showMessageSync(message, name, ANNOUNCEMENTS[state]?.toast, {
    action: actions?.[state],
    onCloseButton,
    toastOptions: { replaces, onClose },
  })
}
