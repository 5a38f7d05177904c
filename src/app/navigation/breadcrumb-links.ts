import { distinctUntilChanged, map, type Observable } from 'rxjs'
import { getOrganizationModel } from '~/app/model/selectors'
import { BreadcrumbType, type NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import type { RootState } from '~/state/root-state'
import { navStates } from './state-names'

/** The way from a page to the member's organizations. It is the same until another one is current. */
export const buildOrganizationLink$ = (
  state$: Observable<RootState>,
): Observable<NavigationBreadcrumbPath> =>
  state$.pipe(
    map(getOrganizationModel),
    distinctUntilChanged((previous, next) => previous?.id === next?.id),
    map((organization) =>
      organization
        ? {
            id: organization.id,
            label: organization.name,
            type: BreadcrumbType.organization,
            to: navStates.orgsList,
          }
        : {},
    ),
  )
