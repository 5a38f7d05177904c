/*
 * Supplies the asset page with what it needs from the store: breadcrumbs, the current asset, its
 * record in the current project and the click handlers. Streams of state, permissions and the
 * host's props are combined into one props object, which is sent anew when one of them changes.
 * The handlers act by dispatching, so their effects come back through the same state streams.
 */
import type { MouseEvent } from 'react'
import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { selectedProject } from '~/app/model/actions'
import { getJoinedId } from '~/app/model/choices'
import { getAssetProjectReduxItem, getAssetReduxItem } from '~/app/model/selectors'
import { buildAssetLink$, buildOrganizationLink$ } from '~/app/navigation/breadcrumb-links'
import { stateGoEnter } from '~/app/navigation/router-actions'
import { assetProjectStates, navStates } from '~/app/navigation/state-names'
import type { AssetRecord } from '~/assets/asset-record'
import { updateAssetRequestModal } from '~/assets/store/asset-dialogs'
import { organizationPermissions$ } from '~/auth/permissions/component-permissions'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { AGREED } from '~/core-utilities/misc'
import type { AssetProjectRecord } from '~/projects/project-record'
import type { PropStream } from '~/state/components/fuse'
import { mayLeave } from '~/state/modals/unsaved-entries'
import type { RootState } from '~/state/root-state'
import type { AssetProjectCardHandler } from './asset-project-card'

/**
 * The host's own props pass through beside these; where a name occurs in both, the value from here
 * wins.
 */
export interface AssetOverviewSupply {
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  /** The id of the asset, whose projects are listed. */
  parentId: string | null
  /**
   * Stays empty until the asset is read, while `parentId` comes from the same store entry and may
   * be there earlier.
   */
  asset?: AssetRecord | null
  /** The asset in the current project; the list may know it before it is read. */
  assetProject?: AssetProjectRecord | null
  /**
   * Can be set while `assetProject` is still empty; the page then looks for this id in its list.
   */
  assetProjectId: string | null
  /** Absent without the right to edit. */
  onClickEdit?(event: MouseEvent): void
  onClickItem: AssetProjectCardHandler
  /** Leads to the projects of the organization. */
  onClickProjects(): void
}

/**
 * Compares by identity, so a selector should return the same object for unchanged state; one that
 * builds a new object each time would send new props on every state change.
 */
const watch = <Value>(state$: Observable<RootState>, select: (state: RootState) => Value) =>
  state$.pipe(map(select), distinctUntilChanged())

/** What the page of an asset shows beside its projects. */
export const supplyAssetOverview =
  <Props extends object>(): PropStream<Props, Props & AssetOverviewSupply> =>
  (state$, dispatch) => {
    const onClickItem: AssetProjectCardHandler = async (_event, assetProject) => {
      // A record without its project cannot be selected. The question about unsaved entries comes
      // before the first dispatch, so a refusal leaves the selection as it was.
      if (!assetProject?.project || !(await mayLeave())) return
      const { project } = assetProject
      // The project is selected before the navigation, so the tasks page is entered with its
      // project already set.
      dispatch(selectedProject(project.id, { project, assetProject }))
      dispatch(stateGoEnter({ state: assetProjectStates.tasks, options: AGREED }))
    }
    const onClickProjects = () => void dispatch(stateGoEnter({ state: navStates.projectsList }))
    // Built for one asset, so the dialog opens with the record that was shown when the button was
    // clicked.
    const buildOnClickEdit = (model: AssetRecord) => (event: MouseEvent) => {
      // Keeps the click from also reaching handlers of the elements around the button.
      event.stopPropagation()
      dispatch(updateAssetRequestModal.actions.showModal({ model }))
    }
    // `combineLatest` sends nothing until each of its sources has sent once, so a silent one holds
    // back the whole page. The item and projects handlers are made once outside and keep their
    // identity, while the edit handler is made anew with each result.
    return (props$) =>
      combineLatest([
        props$,
        buildOrganizationLink$(state$),
        buildAssetLink$(state$),
        watch(state$, getAssetReduxItem),
        watch(state$, getAssetProjectReduxItem),
        watch(state$, getJoinedId),
        organizationPermissions$({ canEdit: 'organization_assets_edit' }),
      ]).pipe(
        map(
          ([props, organization, link, asset, assetProject, assetProjectId, { permissions }]) => ({
            ...props,
            breadcrumbPath: [organization, link],
            parentId: asset.id,
            asset: asset.item,
            assetProject: assetProject.item,
            assetProjectId,
            onClickEdit:
              asset.item && permissions.canEdit === true ? buildOnClickEdit(asset.item) : undefined,
            onClickItem,
            onClickProjects,
          }),
        ),
      )
  }
