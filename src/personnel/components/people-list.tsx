import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { getItemClass } from '~/core-utilities/item-class'
import type { MessageKey } from '~/i18n/en'
import { isSubHeader, type PeopleRow } from '~/personnel/people-order'
import type { PeopleRecord } from '~/personnel/people-record'
import { type PeopleHandler, PeopleItem } from './people-item'
import './people-list.css'

export interface PeopleListProps {
  list: readonly PeopleRow[]
  mode: ViewMode
  onLoadMore?(): void
  /** The list scrolls by itself. */
  useScroll?: boolean
  className?: string
  itemClassName?: string
  /** The rows stand beside each other where the page has room. */
  useColumns?: boolean
  /** Shows what kind of teams and people follow. */
  useTypeHeaders?: boolean
  useSimple?: boolean
  /** One of them is the present choice, or nobody is when `selected` is null. */
  useSelection?: boolean
  selected?: Pick<PeopleRecord, 'id'> | null
  /** Where several can be chosen. */
  isChosen?(record: PeopleRecord): boolean
  /** What stands at the end of a row, where that is no check mark. */
  markOf?(record: PeopleRecord): ReactNode
  /** Offers the choice of nobody, under this name. */
  nullable?: boolean
  nullLabel?: MessageKey
  onClickItem?: PeopleHandler
  onClickNullItem?: PeopleHandler
  onItemContextMenu?: PeopleHandler
}

/** People and teams, from a list that is sorted and grouped already. */
export const PeopleList = ({
  list,
  className,
  itemClassName,
  useColumns,
  useTypeHeaders,
  useSimple,
  useSelection,
  selected,
  isChosen = ({ id }) => Boolean(useSelection) && selected?.id === id,
  markOf,
  nullable,
  nullLabel,
  onClickItem,
  onClickNullItem,
  onItemContextMenu,
  ...frame
}: PeopleListProps) => {
  const rows = list.map((row) =>
    isSubHeader(row) ? (
      useTypeHeaders && (
        <h2 key={row.id} className="item-divider">
          {row.name}
        </h2>
      )
    ) : (
      <PeopleItem
        key={row.id}
        model={row}
        isSimple={useSimple}
        className={clsx(itemClassName, getItemClass(row))}
        isSelected={isChosen(row)}
        mark={markOf?.(row)}
        onClick={onClickItem}
        onContextMenu={onItemContextMenu}
      />
    ),
  )
  if (useSelection && nullable)
    rows.unshift(
      <PeopleItem
        key="nobody"
        model={null}
        nullLabel={nullLabel}
        isSimple={useSimple}
        className={itemClassName}
        isSelected={selected === null}
        onClick={onClickNullItem}
      />,
    )
  return (
    <List
      {...frame}
      className={clsx('PeopleList', useColumns && 'PeopleList_columns', className)}
      transitionGroupClass="PeopleList__rows"
    >
      {rows}
    </List>
  )
}
