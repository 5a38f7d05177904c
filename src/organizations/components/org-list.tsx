import { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { I18nComponent } from '~/core-utilities/i18n'
import type { OrgRecord } from '~/organizations/org-record'
import { CreateOrgCard } from './create-org-card'
import { OrgCard, type OrgHandler } from './org-card'

interface OrgListProps {
  list: readonly OrgRecord[]
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onClickItem?: OrgHandler
  onItemShowOptions?: OrgHandler
}

const LOADED: readonly ViewMode[] = [ViewMode.SUCCESS, ViewMode.NO_DATA]

const OrgListView = ({
  list,
  mode,
  onClickItem,
  onItemShowOptions,
  placeholderLabel,
  ...scrolling
}: OrgListProps & { placeholderLabel: string }) => (
  <List {...scrolling} mode={mode} transitionGroupClass="cards" showNoData={false}>
    {LOADED.includes(mode) && (
      <CreateOrgCard key="create" placeholderLabel={placeholderLabel} svgIcon="Plus" />
    )}
    {list.map((organization) => (
      <OrgCard
        key={organization.id}
        model={organization}
        onClick={onClickItem}
        onShowOptions={onItemShowOptions}
      />
    ))}
  </List>
)

/** The organizations of a member, and the way to a new one. */
export const OrgList = Object.assign(
  I18nComponent(OrgListView, [
    { prop: 'placeholderLabel', code: 'organizations.create.new.label' },
  ]),
  { displayName: 'OrgList' },
)
