/*
 * Turns the statuses of a task or a project into the options of a popover. The collection picks
 * the list, the statuses that the member may set decide which options are enabled, and the current
 * one is marked as active. An option that can't be chosen stays in the list, disabled. Nothing is
 * sent or kept here.
 */
import {
  buildDefaultOptions,
  type PopoverOptions,
  SelectOption,
} from '~/core-components/choosing/popover-select'
import { getStatusFace, getStatusLabel } from '~/core-components/marks/status-face'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import { PROJECT_STATUSES } from '~/projects/project-status'
import { getStatusIcon } from '~/tasks/status-icons'
import { TASK_STATUSES } from '~/tasks/task-status'

const isRejectionWithin = (status: string) => getStatusFace(status) === 'has_rejection'

/**
 * A status that is not listed gives undefined, not false, so callers negate it or wrap it in
 * Boolean. Without a list the map is empty and every option ends up disabled.
 */
export const createStatusMap = (validStatuses: readonly string[] = []): Record<string, boolean> =>
  Object.fromEntries(validStatuses.map((status) => [status, true]))

const getOptionClasses = (status: string, isCurrent: boolean, isValid: boolean) =>
  `selector-item-status-${getStatusFace(status)}${isCurrent ? '-active' : ''}${isValid ? '' : ' selector-item-status-disabled'}`

interface StatusChoice {
  collection?: string | null
  current?: string | null
  /** Those that the member may set now. */
  validStatuses?: readonly string[]
  translate(key: string): string
}

/** What a status can be changed to. Which rejections lie within, the server alone tells. */
export function buildStatusOptions(choice: StatusChoice): PopoverOptions<string> {
  const { collection, current, validStatuses, translate } = choice
  const isProject = collection === PROJECT_COLLECTION || collection === ASSET_PROJECT_COLLECTION
  const statuses: readonly string[] = isProject ? PROJECT_STATUSES : TASK_STATUSES
  const isValid = createStatusMap(validStatuses)
  // A status with the rejection face is left out unless it is the current one, which needs an
  // option to be shown at all.
  const options = statuses
    .filter((status) => status === current || !isRejectionWithin(status))
    .map((status) => {
      const isCurrent = status === current
      return new SelectOption(
        status,
        status,
        translate(getStatusLabel(status)),
        null,
        !isValid[status],
        getOptionClasses(status, isCurrent, Boolean(isValid[status])),
        getStatusIcon(getStatusFace(status), isCurrent),
      )
    })
  return buildDefaultOptions(options, Object.fromEntries(options.map((it) => [it.viewValue, it])))
}
