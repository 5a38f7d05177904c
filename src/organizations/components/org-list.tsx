/*
 * Lists organizations as cards, preceded by a card for creating one when `useCreateCard` says so.
 * The hook decides from the list's mode and hears from the card through `onToggle`, so an open
 * form can outlast a change of mode.
 */
import type { ViewMode } from '~/core-components/enums'
import { useCreateCard } from '~/core-components/lists/create-card'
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

/**
 * After the named props are taken out, `scrolling` holds `useScroll` and `onLoadMore`.
 */
const OrgListView = ({
  list,
  mode,
  onClickItem,
  onItemShowOptions,
  placeholderLabel,
  ...scrolling
}: OrgListProps & { placeholderLabel: string }) => {
  // `shown` is spread after `scrolling`, so the hook's values win on equal names. `mode` reaches
  // `List` only through what the hook returns.
  const { hasCreateCard, onToggle, ...shown } = useCreateCard(mode)
  return (
    <List {...scrolling} {...shown} transitionGroupClass="cards" showNoData={false}>
      {hasCreateCard && (
        <CreateOrgCard
          key="create"
          placeholderLabel={placeholderLabel}
          svgIcon="Plus"
          onToggle={onToggle}
        />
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
}

/** The organizations of a member, and the way to a new one. */
export const OrgList = Object.assign(
  I18nComponent(OrgListView, [
    { prop: 'placeholderLabel', code: 'organizations.create.new.label' },
  ]),
  { displayName: 'OrgList' },
)
