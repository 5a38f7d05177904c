import { clsx } from 'clsx'
import type { ViewMode } from '~/core-components/enums'
import { useCreateCard } from '~/core-components/lists/create-card'
import { List } from '~/core-components/lists/list'
import { I18nComponent } from '~/core-utilities/i18n'
import type { ProjectRecord } from '~/projects/project-record'
import { CreateProjectCard } from './create-project-card'
import { ProjectCard, type ProjectHandler } from './project-card'

interface ProjectListProps {
  className?: string
  list: readonly ProjectRecord[]
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onClickItem?: ProjectHandler
  onItemShowOptions?: ProjectHandler
}

const ProjectListView = ({
  className,
  list,
  mode,
  onClickItem,
  onItemShowOptions,
  placeholderLabel,
  ...scrolling
}: ProjectListProps & { placeholderLabel: string }) => {
  const { hasCreateCard, onToggle, ...shown } = useCreateCard(mode)
  return (
    <List
      {...scrolling}
      {...shown}
      className={clsx('ProjectList', className)}
      transitionGroupClass="ProjectList__container cards"
      showNoData={false}
    >
      {hasCreateCard && (
        <CreateProjectCard
          key="create"
          className="ProjectList__card ProjectList__card_createCard"
          placeholderLabel={placeholderLabel}
          placeholderLabelClass="ProjectList__card__createButton"
          svgIcon="Plus"
          onToggle={onToggle}
        />
      )}
      {list.map((project) => (
        <ProjectCard
          key={project.id}
          className="ProjectList__card"
          model={project}
          onClick={onClickItem}
          onShowOptions={onItemShowOptions}
        />
      ))}
    </List>
  )
}

/** The projects of an organization, and the way to a new one. */
export const ProjectList = Object.assign(
  I18nComponent(ProjectListView, [{ prop: 'placeholderLabel', code: 'projects.create.new.label' }]),
  { displayName: 'ProjectList' },
)
