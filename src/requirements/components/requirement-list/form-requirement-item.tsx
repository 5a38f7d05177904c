import { CommentIndicator } from '~/comments/components/comment-indicator'
import { ListItem, Row } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import type { FormRequirement } from '~/requirements/requirement-record'
import type { RequirementHandler } from './file-actions'
import { RequirementStatus } from './requirement-status'

interface FormRequirementItemProps {
  model: FormRequirement
  className?: string
  onClick: RequirementHandler
  onContextMenu: RequirementHandler
}

/** A form that a task asks for, and how much of it is filled in. */
export const FormRequirementItem = ({
  model,
  className,
  onClick,
  onContextMenu,
}: FormRequirementItemProps) => {
  const { formFieldComplete = '-', formFieldTotal = '-' } = model.metrics ?? {}
  return (
    <ListItem
      className={className}
      bindParam={model}
      onClick={onClick as never}
      onContextMenu={onContextMenu as never}
    >
      <Row
        className="RequirementItem double-line"
        lead={<RequirementStatus model={model} />}
        name={model.name}
        line={model.description}
        count={
          <IconText icon="Form">
            {formFieldComplete} / {formFieldTotal}
          </IconText>
        }
        trail={<CommentIndicator chatId={model.id} collection={model.collection} />}
      />
    </ListItem>
  )
}
