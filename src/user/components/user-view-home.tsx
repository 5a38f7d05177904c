/*
 * Draws the member's home: alerts, running timers, pinned items and priorities, each in a section
 * with its counts, under a filter and a few tools. The supply gives data and handlers, the i18n
 * wrapper the labels, and useLateAlerts holds back alerts that arrive while the home is shown.
 * Held-back alerts are left out of the counts and offered by a button instead. While an overall
 * mode is set, an overlay takes the place of the sections, which are hidden but stay mounted.
 */
import type { ReactNode } from 'react'
import { Button, IconButton } from '~/core-components/buttons/button'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { FilterInput } from '~/core-components/searching/search-box'
import { supportsImportExport } from '~/core-utilities/device-services/device'
import { I18nComponent, I18nMessage } from '~/core-utilities/i18n'
import { AutoUserPinList, PinnedUserPinList } from '~/priorities/components/user-pin-list'
import { fuse } from '~/state/components/fuse'
import { ActiveTimerList } from '~/timers/components/active-timer-list'
import { UserTodoMessageList } from '~/todo-messages/components/user-todo-message-list'
import { HomeSection } from './home-section'
import { type HomeSupply, supplyHome } from './home-supply'
import { useLateAlerts } from './use-late-alerts'
import { UserLayout } from './user-layout'
import './user-view-home.css'

const TYPING_PAUSE = 450

/**
 * Each prop names a label the view receives. The literal types kept by as const let HomeProps
 * derive its string props from this list, so a new entry here extends the props too.
 */
const MESSAGES = [
  { code: 'user.views.home.label', prop: 'title' },
  { code: 'icon.sweep.title', prop: 'sweepTitle' },
  { code: 'icon.export.tasks.title', prop: 'exportTitle' },
  { code: 'user.home.todoMessages', prop: 'todosLabel' },
  { code: 'user.home.todoMessages.placeholder', prop: 'noTodos' },
  { code: 'user.home.timers', prop: 'timersLabel' },
  { code: 'user.home.pins', prop: 'pinsLabel' },
  { code: 'user.home.radar.placeholder', prop: 'noPins' },
  { code: 'user.home.priorities', prop: 'prioritiesLabel' },
  { code: 'user.home.priorities.placeholder', prop: 'noPriorities' },
] as const

type HomeProps = HomeSupply & Record<(typeof MESSAGES)[number]['prop'], string>

const UserViewHomeView = ({ overallMode, todos, timers, pinned, auto, ...home }: HomeProps) => {
  const { sweepTitle, onClickSweep, onClickItem, onItemContextMenu, onClickAction } = home
  // A null mode means the sections are visible; only then can ids be fixed in place and later ones
  // counted as late.
  const { placed, lateCount, placeAlerts } = useLateAlerts(overallMode === null, home.alertIds)
  // Late alerts are not on view yet, so they come off both counts: 5 alerts of which 2 are late
  // count as 3.
  const alerts = {
    ...todos,
    total: todos.total - lateCount,
    filteredTotal: todos.filteredTotal - lateCount,
  }
  // With showTodos set and 2 alerts, both late, the total is 0 and the section goes; its button
  // moves to the pins section. With no alerts at all and none late, the section stays and can show
  // its placeholder.
  const showAlerts = home.showTodos && (alerts.total > 0 || !lateCount)
  // Gives false, which React leaves undrawn, when nothing is late.
  const renderLate = (label: ReactNode) =>
    lateCount > 0 && (
      <Button
        className="button button-clear button-small"
        icon="ArrowUp"
        label={label}
        onClick={({ currentTarget }) => {
          // Goes to the top before the alerts are placed; placing them brings lateCount to 0 and
          // takes this button away. Without such a scroll parent nothing scrolls, and the alerts
          // are placed all the same.
          currentTarget.closest('.Page__scroll')?.scrollTo(0, 0)
          placeAlerts()
        }}
      />
    )
  return (
    <UserLayout
      title={home.title}
      filterComponent={
        <FilterInput
          autoFilter={home.filter}
          filterModalOptions={home.filterModalOptions}
          onChangeDebounce={TYPING_PAUSE}
          onFilterChange={home.onFilterChange}
          onFilterOptionsUpdate={home.onFilterOptionsUpdate}
          onSortOptionsUpdate={home.onSortOptionsUpdate}
        />
      }
      headerRightContent={
        <span className="wide-only">
          <IconButton icon="Sweep" title={sweepTitle} onClick={onClickSweep} />
          {supportsImportExport() && (
            <IconButton icon="Download" title={home.exportTitle} onClick={home.onClickExport} />
          )}
        </span>
      }
    >
      {overallMode && (
        <StatusOverlayComponent mode={overallMode} showRetry onClickRetry={home.onClickRetry} />
      )}
      <div className="UserHome" hidden={overallMode !== null}>
        <div className="UserHome__tools phone-only">
          <Button
            className="button button-clear button-small"
            icon="Sweep"
            label={sweepTitle}
            onClick={onClickSweep}
          />
          {supportsImportExport() && (
            <Button
              className="button button-clear button-small"
              icon="Download"
              label={home.exportTitle}
              onClick={home.onClickExport}
            />
          )}
        </div>
        <HomeSection
          label={home.todosLabel}
          counts={alerts}
          isShown={showAlerts}
          button={renderLate(<I18nMessage message="default.button.load.more.label" />)}
        >
          <UserTodoMessageList
            placeholder={home.noTodos}
            placed={placed}
            onClickItem={onClickItem}
            onClickAction={onClickAction}
          />
        </HomeSection>
        <HomeSection label={home.timersLabel} counts={timers} isShown={home.showTimers}>
          <ActiveTimerList showNoDataIcon={false} onClickItem={onClickItem} />
        </HomeSection>
        <HomeSection
          label={home.pinsLabel}
          counts={pinned}
          button={!showAlerts && renderLate(`${home.todosLabel} (${lateCount})`)}
        >
          <PinnedUserPinList
            placeholder={home.noPins}
            onClickItem={onClickItem}
            onItemContextMenu={onItemContextMenu}
          />
        </HomeSection>
        <HomeSection label={home.prioritiesLabel} counts={auto}>
          <AutoUserPinList
            placeholder={home.noPriorities}
            onClickItem={onClickItem}
            onItemContextMenu={onItemContextMenu}
          />
        </HomeSection>
      </div>
    </UserLayout>
  )
}

/** What needs the member's attention. */
export const UserViewHome = fuse(supplyHome)(I18nComponent(UserViewHomeView, MESSAGES))
