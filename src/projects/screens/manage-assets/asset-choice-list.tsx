import { clsx } from 'clsx'
import { createContext, use, useMemo } from 'react'
import type { WantedMembers } from '~/core-components/choosing/wanted-members'
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import { ListItem, Row } from '~/core-components/lists/rows'
import { SvgIcon } from '~/core-components/marks/icons'
import { Spinner } from '~/core-components/marks/spinner'
import { I18nMessage } from '~/core-utilities/i18n'
import { HiddenRowsContext } from '~/state/lists/containers/hidden-rows-context'
import { RetryLoadContext } from '~/state/lists/containers/retry-context'
import type { AssetChoice } from './manage-assets-filter'
import '~/core-components/lists/choice-rows.css'
import './asset-choice-list.css'

/** How the assets of the list stand to the project; a new object says that something has changed. */
export interface ChoiceMarks {
  /** The project has the asset, or will have it. */
  isExpected(id: string): boolean
  getChange: WantedMembers['getChange']
  isSent(id: string): boolean
  /** The member may change whether the project has it. */
  canToggle(id: string): boolean
}

interface AssetChoiceListProps {
  choices: readonly AssetChoice[]
  marks: ChoiceMarks
  mode: ViewMode
  /** A search may leave none of them. */
  hasAssets: boolean
  onToggle(event: unknown, id?: string): void
  onRetry(): void
}

/** Marking one of thousands draws the rows on screen alone, and makes none anew. */
const MarksContext = createContext<Pick<AssetChoiceListProps, 'marks' | 'onToggle'> | null>(null)

const AssetChoiceItem = ({ choice }: { choice: AssetChoice }) => {
  const context = use(MarksContext)
  if (!context) return null
  const { marks, onToggle } = context
  const { $id, label, identifier } = choice
  const [isExpected, isSent, canToggle] = [
    marks.isExpected($id),
    marks.isSent($id),
    marks.canToggle($id),
  ]
  const change = marks.getChange($id)
  return (
    <ListItem bindParam={$id} isCurrent={isExpected} onClick={canToggle ? onToggle : undefined}>
      <Row
        className={clsx(
          'ChoiceRow',
          isExpected && 'asset-in-project',
          change && `ChoiceRow_${change}`,
        )}
        name={label}
        line={identifier !== label && identifier}
        trail={
          <>
            {change && (
              <span className="ChoiceRow__change">
                <I18nMessage message={`choices.${change}.label`} />
              </span>
            )}
            <span className="ChoiceRow__mark">
              {isSent && (
                <Spinner
                  name="spiral"
                  className={`progress-asset-${isExpected ? 'in' : 'not-in'}-project`}
                />
              )}
              {(canToggle || isSent) && <SvgIcon icon={isExpected ? 'Close' : 'Plus'} />}
            </span>
          </>
        }
      />
    </ListItem>
  )
}

/** All assets of an organization, of which a project takes in those that are marked. */
export const AssetChoiceList = ({
  choices,
  marks,
  mode,
  hasAssets,
  onToggle,
  onRetry,
}: AssetChoiceListProps) => {
  const rows = useMemo(
    () => choices.map((choice) => <AssetChoiceItem key={choice.$id} choice={choice} />),
    [choices],
  )
  const context = useMemo(() => ({ marks, onToggle }), [marks, onToggle])
  return (
    <MarksContext value={context}>
      <RetryLoadContext value={onRetry}>
        <HiddenRowsContext value={hasAssets}>
          <List
            mode={mode}
            className="AssetChoiceList"
            transitionGroupClass="ChoiceRows"
            noDataHint="assets.none.message"
          >
            {rows}
          </List>
        </HiddenRowsContext>
      </RetryLoadContext>
    </MarksContext>
  )
}
