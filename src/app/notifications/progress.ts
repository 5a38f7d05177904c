import { isRecord } from '~/core-utilities/is-record'
import { type Note, NoteState } from './note'

type Standing = Pick<Note, '__noteState' | 'progress'>

type Report = Partial<ProgressEvent> & { progress?: unknown }

const running = (progress: number): Standing => ({ __noteState: NoteState.PROGRESS, progress })

/** Cut to tenths: a quick transfer reports more often than anybody can see. */
const toPercent = (loaded: number, total: number) => Math.floor((loaded / total) * 1000) / 10

/**
 * Where a note stands after a report: a percentage, a record with one, or the event of a transfer.
 * Whatever else comes only says that the work goes on.
 */
export function readProgress({ progress }: Note, report: unknown): Standing {
  const { progress: percent = report, ...event }: Report = isRecord(report) ? report : {}
  if (typeof percent === 'number') return running(percent)
  const { lengthComputable, loaded = 0, total = 0 } = event
  if (lengthComputable && total > 0) return running(toPercent(loaded, total))
  const isKnown = lengthComputable === undefined && typeof progress === 'number'
  return { __noteState: isKnown ? NoteState.PROGRESS : NoteState.INDEFINITE, progress }
}
