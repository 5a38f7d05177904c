import type { Observable } from 'rxjs'
import type { ToastAction, ToastId } from '~/core-utilities/toast'

/** Where a piece of work stands; the lower the number, the more it needs the user. */
export const NoteState = { ERROR: 0, PROGRESS: 1, INDEFINITE: 2, COMPLETE: 3, INFO: 4 } as const

export type NoteState = (typeof NoteState)[keyof typeof NoteState]

/** Whether the note of finished work goes by itself. */
export const REMOVAL = {
  ALWAYS: 0,
  /** Only in the browser. */
  DESKTOP: 1,
  NEVER: 2,
} as const

type Removal = (typeof REMOVAL)[keyof typeof REMOVAL]

/** What a note follows. Promises of the legacy layer tell their progress too. */
export interface Operation {
  then(onDone: () => void, onFail: () => void, onProgress: (report: unknown) => void): unknown
}

type ByState<Value> = { [State in NoteState]?: Value }

type GetName = (note: Note, next: Note) => string | undefined

interface NoteFields {
  name?: string
  /** Shown unless the work is under way. */
  message?: string | null
  completeName?: string
  completeMessage?: string
  errorMessage?: string
  promise?: Operation
  removal?: Removal
  /** In which states a sound tells of it, and in which a toast does. */
  audio?: ByState<boolean>
  toasts?: ByState<boolean>
  /** The button offered in each state. It takes the note away before it does its work. */
  actions?: ByState<ToastAction>
  /** Asked when the member takes the note away, where something would be lost with it. */
  mayGo?(): Promise<boolean>
  getNameFromState?: GetName
  getNameFromProgress?: GetName
}

export interface NewNote extends NoteFields {
  /** In percent, or the reports that come while the work goes on. */
  progress?: number | Observable<unknown>
}

export interface Note extends NoteFields {
  progress?: number
  __noteId: number
  __noteState: NoteState
  /** Of the toast that tells of the note now. */
  __toastId?: ToastId
}

export const isRunning = (state?: NoteState | null) =>
  state === NoteState.PROGRESS || state === NoteState.INDEFINITE

/** The most urgent first, and those of one state as they came. */
export const sortNotes = (notes: Iterable<Note>) =>
  [...notes].sort((one, other) => one.__noteState - other.__noteState)
