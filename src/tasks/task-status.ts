import type { MessageKey } from '~/i18n/en'

/** How far a task, a requirement or a file has come. */
export type TaskStatus =
  | 'cancelled'
  | 'pending'
  | 'in_progress'
  | 'submitted'
  /** A part of the work was rejected. */
  | 'has_rejection'
  | 'rejected'
  | 'approved'

type Right = 'submit' | 'approve'

/** All that is true of one status; what is absent is not. */
export interface StatusTraits {
  /** Who may give it. Without one it is the server's to give. */
  setBy?: Right
  /** Who may add files to a requirement that has it. */
  filesBy?: Right
  /** Nothing is left to do for whoever does the work. */
  isDone?: true
  /** The work is finished: changes to it, and to all below it, need rights of their own. */
  isLocked?: true
  /** Icon classes: those that it always has, and those added where it is chosen or current. */
  icon: { baseClass: string; selected: string }
  /** How its word looks on the cards of tasks. */
  tone: 'default' | 'cancel' | 'rejected' | 'complete'
  /** The end of its name among the figures, such as "taskInProgress". */
  figure: string
  /** Its part of the charts; statuses with the same one are counted as one. */
  slice: StatusSlice
}

export interface StatusSlice {
  /** From 0. */
  place: number
  label: string
  color: string
}

const REJECTED: Pick<StatusTraits, 'icon' | 'tone' | 'slice'> = {
  icon: { baseClass: 'status-rejected', selected: 'status-rejected-active' },
  tone: 'rejected',
  slice: { place: 2, label: 'Rejections', color: '#F4242C' },
}

/** In the order in which choices list them. */
export const STATUS_TRAITS: Readonly<Record<TaskStatus, StatusTraits>> = {
  cancelled: {
    setBy: 'approve',
    isLocked: true,
    icon: { baseClass: 'status-cancelled', selected: 'status-cancelled-active' },
    tone: 'cancel',
    figure: 'Cancelled',
    slice: { place: 5, label: 'Cancelled', color: '#888' },
  },
  pending: {
    setBy: 'submit',
    filesBy: 'submit',
    icon: { baseClass: 'orlin-pending', selected: 'status-pending-active' },
    tone: 'default',
    figure: 'Pending',
    slice: { place: 4, label: 'Pending', color: '#0BA0C5' },
  },
  in_progress: {
    setBy: 'submit',
    filesBy: 'submit',
    icon: { baseClass: 'ion-ios-gear', selected: 'status-inprogress-active' },
    tone: 'default',
    figure: 'InProgress',
    slice: { place: 3, label: 'In Progress', color: '#FF9800' },
  },
  submitted: {
    setBy: 'submit',
    filesBy: 'submit',
    isDone: true,
    icon: { baseClass: 'orlin-submitted', selected: 'status-submitted-active' },
    tone: 'default',
    figure: 'Submitted',
    slice: { place: 1, label: 'Submitted', color: '#000' },
  },
  has_rejection: { ...REJECTED, figure: 'HasRejection' },
  rejected: { ...REJECTED, setBy: 'approve', filesBy: 'submit', figure: 'Rejected' },
  approved: {
    setBy: 'approve',
    filesBy: 'approve',
    isDone: true,
    isLocked: true,
    icon: { baseClass: 'orlin-complete status-approved', selected: 'status-approved-active' },
    tone: 'complete',
    figure: 'Approved',
    slice: { place: 0, label: 'Approved', color: '#3cb878' },
  },
}

export const TASK_STATUSES = Object.keys(STATUS_TRAITS) as TaskStatus[]

export const TaskStatus = Object.fromEntries(TASK_STATUSES.map((status) => [status, status])) as {
  readonly [Status in TaskStatus]: Status
}

export const isTaskStatus = (value: unknown): value is TaskStatus =>
  typeof value === 'string' && Object.hasOwn(STATUS_TRAITS, value)

/** The key of its word. */
export const getWord = (status: TaskStatus): MessageKey => `status.${status}.label`

/** Of what may be no status, or one that only projects have. */
export const findTraits = (status: unknown): Partial<StatusTraits> =>
  isTaskStatus(status) ? STATUS_TRAITS[status] : {}

/** Whether the work is done, or is not to be done any more. */
export function isOver(status: unknown) {
  const { isDone, isLocked } = findTraits(status)
  return Boolean(isDone || isLocked)
}

/** What a member must be allowed to do to give a project's or template's task the status. */
export function getStatusPermission(status: unknown) {
  const { setBy } = findTraits(status)
  return setBy && `task_status_${setBy}`
}

/** The same for the task of an asset. */
export function getAssetStatusPermission(status: unknown) {
  const permission = getStatusPermission(status)
  return permission && `asset_${permission}`
}
