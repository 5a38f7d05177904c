import { getId } from '~/core-utilities/links'
import { PinButton } from '~/priorities/components/pin-button'
import { TaskAssignment } from '~/tasks/components/assignment/task-assignment'
import { type TaskItemProps, TaskItemView } from './task-item-view'
import { TaskProgress } from './task-progress'
import { usePin } from './use-pin'

export { getFileRequirementMetrics } from '~/projects/requirement-progress'
export { TaskProgress }

const PinnableTask = (props: TaskItemProps) => <TaskItemView {...props} {...usePin(props.model)} />

/** A task in a list. The list translates its `messages` once, and hands the texts to all items. */
export const TaskItem = (props: TaskItemProps) => (
  <PinnableTask key={getId(props.model)} {...props} />
)

TaskItem.messages = [
  ...PinButton.messages,
  ...TaskAssignment.messages,
  ...TaskProgress.messages,
] as const
TaskItem.messageProps = TaskItem.messages.map(({ prop }) => prop)
