/*
 * Draws the head of a task list page for a project or for an asset within one: name, status, chat,
 * description and the buttons that act on the list. Until the record is there, a waiting head
 * takes its place. Texts arrive translated through the wrapper at the end, where two of them
 * depend on the props. Whether the description is unfolded is the only state held here; the card
 * mode and the folding of milestones belong to the caller.
 */
import type { MouseEvent } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import { useToggle } from '~/core-components/helpers'
import { AwaitedHead, DetailPanel, FoldedText } from '~/core-components/page/details'
import { I18nComponent } from '~/core-utilities/i18n'
import type { AssetProjectRecord, ProjectRecord } from '~/projects/project-record'
import { StatusAndChat } from '~/tasks/components/status/status-and-chat'
import { TaskType } from '~/tasks/task-type'
import { AddButtons, type AddButtonsProps } from './add-buttons'
import { FoldAllButton, type FoldAllProps } from './fold-all-button'
import './project-banner.css'

type Described = ProjectRecord | AssetProjectRecord | null | undefined

interface ProjectViewBannerProps extends AddButtonsProps, FoldAllProps {
  taskType: TaskType
  project: Described
  canEdit?: boolean
  onClickEdit?(event: MouseEvent): unknown
  isCardMode?: boolean
  onToggleCardMode?(event: MouseEvent): unknown
}

interface ProjectViewBannerFace extends ProjectViewBannerProps {
  descriptionLabel: string
  editLabel: string
  expandLabel: string
  collapseLabel: string
  cardModeTitle: string
}

/** Of an asset its code, unless that stands in place of the name already. */
export function getDescription(project: Described) {
  if (!project) return null
  // The mere presence of the asset key marks a record as an asset's, even if its value is empty.
  // An asset with a name gives its identifier; one without a name gives null, and the banner then
  // has no description block.
  if (!('asset' in project)) return (project as ProjectRecord).description
  return project.asset?.name ? project.asset.identifier : null
}

const ProjectViewBannerView = ({
  taskType,
  project,
  canEdit,
  onClickEdit,
  isCardMode,
  onToggleCardMode,
  descriptionLabel,
  editLabel,
  expandLabel,
  collapseLabel,
  cardModeTitle,
  ...buttons
}: ProjectViewBannerFace) => {
  // Has to run before the early return below, as React needs the same hooks in each render, with
  // or without a project.
  const [isExpanded, onToggle] = useToggle()
  if (!project) return <AwaitedHead />
  const description = getDescription(project)
  // Built once and placed in one of two spots: beside the description, or alone where there is
  // none, so folding does not depend on a description. The remaining props serve both this button
  // and the add buttons.
  const foldAll = <FoldAllButton {...buttons} />
  return (
    <DetailPanel
      className="ProjectViewBanner"
      name={project.name}
      status={<StatusAndChat record={project} chatTitle="projects.views.chat.title" />}
      onClickEdit={canEdit && taskType !== TaskType.ASSET ? onClickEdit : undefined}
      editLabel={editLabel}
      actions={
        <>
          <AddButtons {...buttons} className="button-small" />
          <IconButton
            className="ProjectViewBanner__cardMode"
            icon={isCardMode ? 'List' : 'Cards'}
            title={cardModeTitle}
            onClick={onToggleCardMode}
          />
        </>
      }
    >
      {description ? (
        <FoldedText
          className={`ProjectViewBanner__description_${isExpanded ? 'expanded' : 'collapsed'}`}
          label={descriptionLabel}
          isExpanded={isExpanded}
          onToggle={onToggle}
          expandLabel={expandLabel}
          collapseLabel={collapseLabel}
          aside={foldAll}
        >
          {description}
        </FoldedText>
      ) : (
        foldAll
      )}
    </DetailPanel>
  )
}

/** What a project, or an asset within one, is and how far it has come. */
export const ProjectViewBanner = Object.assign(
  I18nComponent(ProjectViewBannerView, [
    {
      prop: 'descriptionLabel',
      // Follows the same split as the description: an asset shows its identifier, so the label has
      // to say so.
      dynamic: ({ taskType }: ProjectViewBannerProps) => ({
        code:
          taskType === TaskType.ASSET
            ? 'assets.properties.identifier.label'
            : 'projects.properties.description.label',
      }),
    },
    { prop: 'editLabel', code: 'default.button.edit.label' },
    { prop: 'expandLabel', code: 'default.button.expand.label' },
    { prop: 'collapseLabel', code: 'default.button.collapse.label' },
    {
      prop: 'cardModeTitle',
      // Names the layout that a press leads to, not the present one, and so agrees with the icon:
      // in card mode both stand for the list.
      dynamic: ({ isCardMode }: ProjectViewBannerProps) => ({
        code: isCardMode ? 'default.button.item.label' : 'default.button.card.label',
      }),
    },
  ]),
  { displayName: 'ProjectViewBanner' },
)
