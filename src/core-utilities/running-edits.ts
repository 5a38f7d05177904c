import { BehaviorSubject, type Observable } from 'rxjs'

/** A record with a change that the database has not taken yet. Only this page holds it. */
export interface RunningEdit {
  id: string
  collection: string
  since: number
}

const edits$ = new BehaviorSubject<readonly RunningEdit[]>([])

export const runningEdits$: Observable<readonly RunningEdit[]> = edits$

/** Counts an edit in until it has ended: without a network that may take long. */
export async function followEdit(
  record: Pick<RunningEdit, 'id' | 'collection'>,
  write: PromiseLike<unknown>,
) {
  const edit = { ...record, since: Date.now() }
  edits$.next([...edits$.value, edit])
  try {
    await write
  } finally {
    edits$.next(edits$.value.filter((one) => one !== edit))
  }
}
