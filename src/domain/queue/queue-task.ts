import angular from 'angular'

/** How a queue's worker names the states of a task. Kept on the server side. */
export interface QueueSpec {
  start_state: string | null
  in_progress_state: string
  finished_state: string | null
  error_state: string
  /** The worker's own limit in ms, and how often it tries again. */
  timeout: number
  retries: number
}

export const DEFAULT_SPEC: QueueSpec = {
  start_state: null,
  in_progress_state: 'in_progress',
  finished_state: null,
  error_state: 'error',
  timeout: 300_000,
  retries: 0,
}

/** One command on its way to the server and its answer on the way back. */
export interface QueueTask {
  _state?: string | null
  user?: string | null
  /** JSON text: the command at first, the reply once the task is finished. */
  data?: string
  _progress?: number
  _error_details?: { error?: string }
}

/** `method` names the command, as in "tasks/status/update"; the rest is the command's own. */
export interface ApiQueueRequest {
  method: string
  [member: string]: unknown
}

export const buildTask = (
  payload: ApiQueueRequest,
  userId: string | null | undefined,
  spec: QueueSpec,
): QueueTask => ({
  _state: spec.start_state ?? null,
  user: userId ?? null,
  data: angular.toJson(payload),
})

/** The worker may answer in plain text. */
const parse = (text: unknown) => {
  if (typeof text !== 'string' || !text) return text
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

type TaskOutcome =
  | { state: 'waiting' | 'unknown' }
  | { state: 'running'; progress: { progress?: number } }
  | { state: 'finished'; reply: unknown }
  | { state: 'failed'; error: unknown }

export function readTask(task: QueueTask, spec: QueueSpec): TaskOutcome {
  const { _state, _progress, data, _error_details } = task
  if (!_state || _state === spec.start_state) return { state: 'waiting' }
  if (_state === spec.in_progress_state)
    return {
      state: 'running',
      progress: typeof _progress === 'number' ? { progress: _progress } : {},
    }
  if (_state === spec.finished_state) return { state: 'finished', reply: parse(data) }
  if (_state === (spec.error_state || 'error'))
    return { state: 'failed', error: parse(_error_details?.error) }
  return { state: 'unknown' }
}
