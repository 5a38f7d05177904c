import type { ReduxActionCreator } from '~/state/action'

export interface DeleteErrorPayload {
  err?: { statusCode?: number; status?: number }
  /** What the user called the thing that could not be deleted. */
  label?: string
}

/** The error actions of all deletions; each feature adds those of its lists and requests. */
export const DELETE_ERRORS: readonly ReduxActionCreator<DeleteErrorPayload>[] = []
