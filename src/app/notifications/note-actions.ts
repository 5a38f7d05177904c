import type { ToastAction } from '~/core-utilities/toast'
import { type Note, NoteState } from './note'

/** Has every action take its note away before it does its work. */
export class NoteActions {
  /** Handlers that do so already: a caller may hand back the actions of a note. */
  private readonly bound = new WeakSet<ToastAction['handler']>()

  /** `remove` tells whether the note was still there. */
  constructor(private readonly remove: (id: number) => boolean) {}

  bind(note: Note): Note {
    const actions: Note['actions'] = {}
    for (const state of Object.values(NoteState)) {
      const action = note.actions?.[state]
      if (action) actions[state] = this.bindOne(note.__noteId, action)
    }
    return { ...note, actions }
  }

  private bindOne(id: number, action: ToastAction): ToastAction {
    if (this.bound.has(action.handler)) return action
    const handler = () => {
      // The button of a note that is leaving takes a second tap too.
      if (this.remove(id)) action.handler?.()
    }
    this.bound.add(handler)
    return { ...action, handler }
  }
}
