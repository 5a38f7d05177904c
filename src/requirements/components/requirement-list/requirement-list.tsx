/*
 * Lays out a task's requirements as dividers and rows. The list's own props are taken off first,
 * and the remainder travels down to the rows as `shared`. Each record goes through the memoised
 * `Entry`, which picks the file row or the form row by the record's kind. The file actions in
 * `shared` also tell the form rows how many button places to keep free, so both kinds of row line
 * up.
 */
import { clsx } from 'clsx'
import { memo } from 'react'
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { ListDivider } from '~/core-components/lists/rows'
import { responsiveContent } from '~/core-components/page/layout'
import { I18nComponent } from '~/core-utilities/i18n'
import { getItemClass } from '~/core-utilities/item-class'
import {
  isFileRequirement,
  isFormRequirement,
  type RequirementRecord,
} from '~/requirements/requirement-record'
import {
  isSubHeader,
  SUB_HEADER_FORMS,
  type SubHeader,
} from '~/requirements/store/requirement-order'
import type { ListItem } from '~/state/lists/list-state'
import { shallowEqual } from '~/state/store/connect'
import { countFileWays } from './file-actions'
import { FormRequirementItem } from './form-requirement-item'
import { RequirementItem, type RequirementItemProps } from './requirement-item'
import './requirement-list.css'

/** From here on a row has room for its buttons, and no need to be swiped. */
const WIDE = 680

/**
 * What is the same for all rows. The props left out are set row by row in `EntryView`, and the two
 * handlers go by other names here.
 */
type SharedProps = Omit<
  RequirementItemProps,
  'model' | 'className' | 'enableSwipeout' | 'onClick' | 'onContextMenu'
> & {
  onClickItem: RequirementItemProps['onClick']
  onItemContextMenu: RequirementItemProps['onContextMenu']
}

interface RequirementListProps extends SharedProps {
  /**
   * Records and sub-headers in one sequence, drawn in the order given. While it is undefined the
   * list has no entries.
   */
  list?: readonly (ListItem<RequirementRecord> | SubHeader)[]
  mode: ViewMode
  onLoadMore?(): void
  useScroll?: boolean
  className?: string
  /** The names alone. */
  minimalView?: boolean
  transitionGroupClass?: string
  /**
   * Compared with `WIDE`: at 679 the file rows can be swiped, at 680 they can't.
   */
  viewWidth: number
  formsHeader?: string
  filesHeader?: string
}

interface EntryProps {
  entry: ListItem<RequirementRecord>
  isNarrow: boolean
  shared: SharedProps
}

const EntryView = ({ entry, isNarrow, shared }: EntryProps) => {
  // `itemClassName` is taken out because the two kinds use it differently: a file row gets it as a
  // separate prop, a form row gets it merged into `className`.
  const { onClickItem, onItemContextMenu, itemClassName, ...props } = shared
  const handlers = { onClick: onClickItem, onContextMenu: onItemContextMenu }
  if (isFileRequirement(entry))
    return (
      <RequirementItem
        {...props}
        {...handlers}
        model={entry}
        className={getItemClass(entry)}
        itemClassName={itemClassName}
        enableSwipeout={isNarrow}
      />
    )
  // A record of neither kind takes up no row.
  if (!isFormRequirement(entry)) return null
  return (
    <FormRequirementItem
      {...handlers}
      model={entry}
      className={clsx(itemClassName, getItemClass(entry))}
      fileWays={countFileWays(props)}
    />
  )
}

/** Drawn anew only when something of its own has changed. */
const Entry = memo(
  EntryView,
  (last, next) =>
    last.entry === next.entry &&
    last.isNarrow === next.isNarrow &&
    shallowEqual({ ...last.shared }, { ...next.shared }),
)

/**
 * The rest props form a new `shared` object on each render, which is why `Entry` compares its
 * contents and not its reference. The handlers in it must therefore stay the same functions
 * between renders, or all rows are drawn again.
 */
const BaseRequirementListView = ({
  list,
  mode,
  onLoadMore,
  useScroll,
  className,
  minimalView,
  transitionGroupClass,
  viewWidth,
  formsHeader,
  filesHeader,
  ...shared
}: RequirementListProps) => (
  <List
    mode={mode}
    onLoadMore={onLoadMore}
    useScroll={useScroll}
    className={clsx('RequirementList', minimalView && 'RequirementList__minimalView', className)}
    transitionGroupClass={clsx('list-framed', transitionGroupClass)}
    noDataHint="requirements.none.message"
  >
    {list?.map((entry) =>
      isSubHeader(entry) ? (
        <ListDivider
          key={entry.id}
          label={entry.id === SUB_HEADER_FORMS ? formsHeader : filesHeader}
        />
      ) : (
        <Entry key={entry.id} entry={entry} isNarrow={viewWidth < WIDE} shared={shared} />
      ),
    )}
  </List>
)

/** What a task asks for, in the order of the list. */
export const RequirementListView = I18nComponent(responsiveContent(BaseRequirementListView), [
  { prop: 'formsHeader', code: 'requirements.list.forms.header' },
  { prop: 'filesHeader', code: 'requirements.list.files.header' },
  ...RequirementItem.messages,
])
