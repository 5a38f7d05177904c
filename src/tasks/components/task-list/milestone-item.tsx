/*
 * Draws the bar of one milestone from its record, with texts that arrive translated as props. The
 * bar keeps no state: folding is read from the record, and a press only reports the record to a
 * handler, so the look changes when a new record comes in. The table of messages is the source for
 * the text props, their types and the names by which rows pick them.
 */
import { clsx } from 'clsx'
import { Button, IconButton } from '~/core-components/buttons/button'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import { TaskType } from '~/tasks/task-type'

/**
 * Kept as constants so that TextName can be derived from the prop names. A new text needs an entry
 * here and its use below; type and hand-over follow.
 */
const messages = [
  { prop: 'placeholderName', code: 'tasks.misc.label' },
  { prop: 'placeholderDescription', code: 'tasks.misc.description' },
  { prop: 'descriptionNullMessage', code: 'milestones.properties.description.null.message' },
  { prop: 'iconShowTitle', code: 'icon.show.title' },
  { prop: 'iconHideTitle', code: 'icon.hide.title' },
  { prop: 'iconOptionsTitle', code: 'icon.options.title' },
  { prop: 'downloadTitle', code: 'project.icon.download.title' },
  { prop: 'addTaskLabel', code: 'project.button.create.task.label' },
] as const

/**
 * The record arrives as the second argument, put there by bindParam; the event comes first.
 */
export type MilestoneHandler = (event: unknown, milestone?: MilestoneRecord) => unknown

export interface MilestoneItemProps extends Partial<Record<TextName, string>> {
  model: MilestoneRecord
  taskType: TaskType
  canAddTask: boolean
  /**
   * Whether the page offers downloads at all, apart from canDownloadFiles, the right of the
   * member. The button needs both.
   */
  supportsDownload: boolean
  canDownloadFiles: boolean
  className?: string
  onAddTask: MilestoneHandler
  onClickVisibilityButton: MilestoneHandler
  onClickOptionsButton: MilestoneHandler
  onDownloadAllFiles: MilestoneHandler
}

type TextName = (typeof messages)[number]['prop']

/** The bar above the tasks of a milestone, which folds them away. */
export const MilestoneItem = ({ model, className, ...props }: MilestoneItemProps) => {
  const { id, name, description, isCollapsed, metrics } = model
  // Tasks without a milestone are gathered under a placeholder record, known by its id. Its name
  // and description are taken from the translated texts, not from the record.
  const isPlaceholder = id === PLACEHOLDER_MILESTONE.id
  const shownName = isPlaceholder ? props.placeholderName : name
  // Folding only adds a class to these buttons. They stay in the document, so the bar keeps its
  // layout; the options button goes without the class and remains in use.
  const ofTasks = clsx(
    'MilestoneItem__outlinedButton button button-clear button-small',
    isCollapsed && 'MilestoneItem__outlinedButton_hidden',
  )
  // Serves as the tooltip and, joined with the name, as the spoken label: a folded 'Phase 2' reads
  // 'Show Phase 2', which tells the bars apart for a screen reader.
  const toggleTitle = isCollapsed ? props.iconShowTitle : props.iconHideTitle
  // A template never offers the download, even when both flags are true.
  const hasDownload =
    props.taskType !== TaskType.TEMPLATE && props.canDownloadFiles && props.supportsDownload
  // The count shows only while folded, when the tasks can't be seen: a taskCount of 5 gives '(5)',
  // and missing metrics or a count that is no finite number give '(0)'. An empty description falls
  // back to its text just as a missing one does.
  return (
    <div
      className={clsx(
        'MilestoneItem item-group',
        !isCollapsed && 'MilestoneItem__active',
        className,
      )}
    >
      <Button
        className="MilestoneItem__visibilityButton item-group-toggle"
        label={isCollapsed ? '+' : '—'}
        title={toggleTitle}
        aria-label={`${toggleTitle} ${shownName}`}
        aria-expanded={!isCollapsed}
        bindParam={model}
        onClick={props.onClickVisibilityButton}
      />
      <h2
        className="MilestoneItem__name item-group-name"
        title={
          isPlaceholder ? props.placeholderDescription : description || props.descriptionNullMessage
        }
      >
        {shownName}
        {isCollapsed && (
          <span>{`  (${Number.isFinite(metrics?.taskCount) ? metrics?.taskCount : 0})`}</span>
        )}
      </h2>
      <div className="item-group-buttons">
        {props.canAddTask && (
          <Button
            className={ofTasks}
            label={props.addTaskLabel}
            bindParam={model}
            onClick={props.onAddTask}
          />
        )}
        {hasDownload && (
          <Button
            className={clsx(ofTasks, 'MilestoneItem__downloadButton')}
            icon="Download"
            label={props.downloadTitle}
            title={props.downloadTitle}
            aria-label={props.downloadTitle}
            bindParam={model}
            onClick={props.onDownloadAllFiles}
          />
        )}
        <IconButton
          className="MilestoneItem__optionsButton"
          leftIconClass="context-icon"
          title={props.iconOptionsTitle}
          bindParam={model}
          onClick={props.onClickOptionsButton}
        />
      </div>
    </div>
  )
}

/** Lists translate these once, and hand them to all bars. */
MilestoneItem.messages = messages
// The names alone, with which a row picks this bar's texts out of everything the list shares.
MilestoneItem.messageProps = messages.map(({ prop }) => prop)
