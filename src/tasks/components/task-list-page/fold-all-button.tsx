import { Button } from '~/core-components/buttons/button'
import { I18nMessage } from '~/core-utilities/i18n'
import './fold-all-button.css'

export interface FoldAllProps {
  isVisibilityAllCollapsed?: boolean
  /** Absent where there is nothing to fold. */
  onClickVisibilityToggleAllButton?(): unknown
}

/** Folds the tasks of all milestones away, or shows them again. */
export const FoldAllButton = ({
  isVisibilityAllCollapsed,
  onClickVisibilityToggleAllButton,
}: FoldAllProps) =>
  onClickVisibilityToggleAllButton && (
    <Button
      className="FoldAllButton button button-clear button-small"
      label={
        <I18nMessage
          message={
            isVisibilityAllCollapsed
              ? 'project.button.expand.milestones.label'
              : 'project.button.collapse.milestones.label'
          }
        />
      }
      onClick={() => onClickVisibilityToggleAllButton()}
    />
  )
