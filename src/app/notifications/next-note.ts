import { isRecord } from '~/core-utilities/is-record'
import { type Note, NoteState } from './note'

type Standing = Pick<Note, '__noteState' | 'progress'>

type Report = Partial<ProgressEvent> & { progress?: unknown }

const running = (progress: number): Standing => ({ __noteState: NoteState.PROGRESS, progress })

/** Cut to tenths: a quick transfer reports more often than anybody can see. */
const toPercent = (loaded: number, total: number) => Math.floor((loaded / total) * 1000) / 10

/** A percentage, a record with one, or the event of a transfer; all else only says that work goes on. */
function readReport({ progress }: Note, report: unknown): Standing {
  const { progress: percent = report, ...event }: Report = isRecord(report) ? report : {}
  if (typeof percent === 'number') return running(percent)
  const { lengthComputable, loaded = 0, total = 0 } = event
  if (lengthComputable && total > 0) return running(toPercent(loaded, total))
  const isKnown = lengthComputable === undefined && typeof progress === 'number'
  return { __noteState: isKnown ? NoteState.PROGRESS : NoteState.INDEFINITE, progress }
}

/** A note may name itself by what has become of it. */
const change = (note: Note, changes: Partial<Note>, getName: Note['getNameFromState']): Note => {
  const next = { ...note, ...changes }
  return getName ? { ...next, name: getName(note, next) } : next
}

/** What becomes of a note as its work goes on, and in the end. */
export const nextNote = {
  afterReport: (note: Note, report: unknown) =>
    change(note, readReport(note, report), note.getNameFromProgress),

  afterSuccess: (note: Note) =>
    change(
      note,
      {
        __noteState: NoteState.COMPLETE,
        name: note.completeName || note.name,
        message: typeof note.completeMessage === 'string' ? note.completeMessage : null,
      },
      note.getNameFromState,
    ),

  afterFailure: (note: Note) =>
    change(
      note,
      { __noteState: NoteState.ERROR, message: note.errorMessage || 'An error occurred' },
      note.getNameFromState,
    ),
}
