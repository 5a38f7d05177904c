import { Button } from '~/core-components/buttons/button'
import { I18nMessage } from '~/core-utilities/i18n'

export interface AddButtonsProps {
  canAddTask?: boolean
  canAddMilestone?: boolean
  onAddTask?(): unknown
  onAddMilestone?(): unknown
}

/** For a list of tasks: in the header of its page, or above the list where that has no room. */
export const AddButtons = ({
  className,
  canAddTask,
  canAddMilestone,
  onAddTask,
  onAddMilestone,
}: AddButtonsProps & { className: string }) => (
  <>
    {canAddTask && (
      <Button
        className={`button button-primary ${className}`}
        icon="Plus"
        label={<I18nMessage message="project.button.create.task.label" />}
        onClick={() => onAddTask?.()}
      />
    )}
    {canAddMilestone && (
      <Button
        className={`button ${className}`}
        label={<I18nMessage message="project.button.create.milestone.label" />}
        onClick={() => onAddMilestone?.()}
      />
    )}
  </>
)
