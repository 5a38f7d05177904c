import { BehaviorSubject, type Observable } from 'rxjs'

/** A record with a change that the server has not taken yet. Only this page holds it. */
export interface RunningEdit {
  id: string
  collection: string
  since: number
}

const edits$ = new BehaviorSubject<readonly RunningEdit[]>([])

export const runningEdits$: Observable<readonly RunningEdit[]> = edits$

type EditedRecord = Pick<RunningEdit, 'id' | 'collection'>

/** Counts an edit in until the function that this gives is called. */
export function beginEdit(record: EditedRecord) {
  const edit = { ...record, since: Date.now() }
  edits$.next([...edits$.value, edit])
  return () => edits$.next(edits$.value.filter((one) => one !== edit))
}

/** Counts an edit in until a step of it has ended: without a network that may take long. */
export async function followEdit<Result>(record: EditedRecord, step: PromiseLike<Result>) {
  const end = beginEdit(record)
  try {
    return await step
  } finally {
    end()
  }
}
