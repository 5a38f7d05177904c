import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import type { ProjectRecord } from '~/projects/project-record'
import { ProjectCard, type ProjectHandler } from './project-card'

interface ProjectListProps {
  list: readonly ProjectRecord[]
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onClickItem?: ProjectHandler
  onItemShowOptions?: ProjectHandler
}

/** The projects of an organization. */
export const ProjectList = ({
  list,
  mode,
  onClickItem,
  onItemShowOptions,
  ...scrolling
}: ProjectListProps) => (
  <List {...scrolling} mode={mode} transitionGroupClass="cards">
    {list.map((project) => (
      <ProjectCard
        key={project.id}
        model={project}
        onClick={onClickItem}
        onShowOptions={onItemShowOptions}
      />
    ))}
  </List>
)
