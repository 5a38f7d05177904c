import { combineLatest, map } from 'rxjs'
import { PageHeader, type PageHeaderProps } from '~/core-components/page/frame'
import { fuse, type PropStream } from '~/state/components/fuse'
import { buildOrganizationLink$ } from './breadcrumb-links'

const withPath: PropStream<PageHeaderProps, PageHeaderProps> = (state$) => (props$) =>
  combineLatest([props$, buildOrganizationLink$(state$)]).pipe(
    map(([props, organization]) => ({ ...props, breadcrumbPath: [organization] })),
  )

/** The header of a page that shows something of the current organization. */
export const OrganizationHeader = fuse(withPath)(PageHeader)
