/*
 * Puts together the page of a project's assets: a search box and buttons in the header, the list
 * below. The outer component watches the current project and adds its level to the props, then the
 * list container adds the records. Filter and list are connected to the same Redux list with the
 * same options, so what is typed in one shows in the other. The page's controller hands in the
 * handlers for clicks and menus.
 */
import { combineLatest, map } from 'rxjs'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { FilterInput, type FilterInputProps } from '~/core-components/searching/search-box'
import type { AssetProjectRecord } from '~/projects/project-record'
import type { AssetProjectFilter } from '~/projects/store/asset-project-filter'
import { reduxList } from '~/projects/store/asset-project-list'
import { fuse } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { TaskType } from '~/tasks/task-type'
import { componentOptions } from './asset-project-filter'
import type { AssetProjectHandler } from './asset-project-item'
import { AssetProjectList } from './asset-project-list'
import { type Level, watchLevel } from './current-level'
import { ManageAssetsButton } from './manage-assets-button'
import { ProjectPage } from './project-page'

/** What the controller of the page can do. */
interface ProjectAssetsHost {
  /**
   * The handlers are optional; without them the page still draws and clicks do nothing.
   */
  onClickOptions?(): unknown
  onClickItem?: AssetProjectHandler
  onItemContextMenu?: AssetProjectHandler
}

/**
 * The delay comes after the spread props, so it holds whatever is handed in. It keeps a search
 * from being started with each key that is pressed.
 */
const SearchBox = (props: FilterInputProps<AssetProjectFilter>) => (
  <FilterInput {...props} onChangeDebounce={450} />
)

/**
 * Made once for the module. A component built while rendering would be a new type each time, and
 * React would mount the box anew and lose its focus.
 */
const Filter = ReduxListFilterStreamedContainer(SearchBox, reduxList, componentOptions)

/**
 * The handlers come from the controller, the level from the outer stream, and the records with
 * their paging from the list container.
 */
type ProjectAssetsViewProps = ProjectAssetsHost & Level & ListProps<ListItem<AssetProjectRecord>>

/**
 * The parent's id goes to the filter as well as to the list, so both belong to the same project.
 * The options handler is called without the event, and is looked up at the moment of the click.
 */
const ProjectAssetsView = ({ list, mode, onLoadMore, ...props }: ProjectAssetsViewProps) => (
  <ProjectPage
    className="ProjectViewAssets"
    title="projects.views.assets.title"
    taskType={props.taskType}
    project={props.project}
    breadcrumbPath={props.breadcrumbPath}
    mode={mode}
    onLoadMore={onLoadMore}
    filterComponent={<Filter parentId={props.parentId} />}
    headerRightContent={
      <>
        <ManageAssetsButton className="wide-only" />
        <OptionsButton onClick={() => props.onClickOptions?.()} />
      </>
    }
  >
    <AssetProjectList
      list={list}
      mode={mode}
      onClickItem={props.onClickItem}
      onItemContextMenu={props.onItemContextMenu}
    />
  </ProjectPage>
)

/** The assets of the current project, and how far the work on each has come. */
export const ProjectViewAssets = fuse<ProjectAssetsHost, ProjectAssetsHost & Level>(
  (state$) => (props$) =>
    combineLatest([props$, watchLevel(state$, TaskType.PROJECT)]).pipe(
      map(([props, level]) => ({ ...props, ...level })),
    ),
)(ReduxListStreamedContainer(ProjectAssetsView, reduxList, componentOptions))
