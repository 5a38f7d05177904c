import type { ActionSource } from '~/state/action'

export interface DeleteErrorPayload {
  err?: unknown
  /** What the user called the thing that could not be deleted. */
  label?: string
}

/** The error actions of all deletions; each feature adds those of its lists and requests. */
export const DELETE_ERRORS: readonly ActionSource<DeleteErrorPayload>[] = []
