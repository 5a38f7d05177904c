/*
 * Renders five fixed notes, one for each note state it takes from NoteState, through
 * NotificationItem.
 */
import { type Note, NoteState } from '~/app/notifications/note'
import { NotificationItem } from '~/app/notifications/panel/notification-item'
import type { Section } from '../section'

const { ERROR, PROGRESS, INDEFINITE, COMPLETE, INFO } = NoteState
const retry = { label: 'Retry', className: 'button button-small button-assertive', handler() {} }

/**
 * The id is left out of the type because render adds it from the position in the array, 0 to 4.
 * Actions are keyed by note state, so the failed upload offers its retry under ERROR; that handler
 * does nothing. Names serve as React keys and must differ.
 */
const NOTES: Omit<Note, '__noteId'>[] = [
  {
    name: 'Failed to upload bearing-4-from-the-river.jpg',
    message: 'An error occurred',
    actions: { [ERROR]: retry },
    __noteState: ERROR,
  },
  { name: 'Uploading rail-12.jpg', progress: 42.7, __noteState: PROGRESS },
  { name: 'Export Harbour bridge repair, northern approach data', __noteState: INDEFINITE },
  { name: 'Uploaded rail-11.jpg', __noteState: COMPLETE },
  { name: 'Plan import', message: '3 tasks were there already.', __noteState: INFO },
]

export const section: Section = {
  name: 'Notifications',
  group: 'Components',
  render: () => (
    <div style={{ maxWidth: 440 }}>
      {NOTES.map((note, id) => (
        <NotificationItem key={note.name} note={{ ...note, __noteId: id }} />
      ))}
    </div>
  ),
}
