/*
 * Feeds the main menu's view from the store and turns what is chosen in it into navigation. The
 * function given to `fuse` builds its handlers from `dispatch`, then maps the outer props to view
 * props: whenever a source changes, the outer props, recent entries, timer counts, router and
 * model state are merged into one object. The component wraps the two selection handlers, so that
 * a click closes the menu before the choice is carried out. A chosen project or asset is
 * dispatched first and its page is asked for after that.
 */
import type { MouseEvent } from 'react'
import { combineLatest, distinctUntilChanged, map, of, switchMap } from 'rxjs'
import { selectedAsset, selectedProject } from '~/app/model/actions'
import type { LastAccessedItem, ModelState } from '~/app/model/model-state'
import { getModelState } from '~/app/model/selectors'
import { getRouter } from '~/app/navigation/selectors'
import { assetsStates, projectTasksStates } from '~/app/navigation/state-names'
import { NotificationPanelButton } from '~/app/notifications/panel-button'
import { Avatar } from '~/core-components/marks/avatars'
import { AGREED } from '~/core-utilities/misc'
import { findLost, showLostAnswers } from '~/forms/store/lost-answers'
import { getAnswerDrafts } from '~/forms/store/selectors'
import { stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { fuse } from '~/state/components/fuse'
import { mayLeave } from '~/state/modals/unsaved-entries'
import { profileModal } from '~/user/store/update-profile'
import { type MainMenuData, MainMenuView } from './main-menu-view'
import { MenuTimerController } from './menu-timer-controller'
import { buildRecentEntries$ } from './recent-entries'

const AVATAR_SIZE = 24

interface MainMenuProps extends MainMenuData {
  userProfile: ModelState['userProfile']
  onSelectProject(entry?: LastAccessedItem): void
  onSelectAsset(entry?: LastAccessedItem): void
}

export const MainMenuComponent = ({
  userProfile,
  onSelectProject,
  onSelectAsset,
  ...props
}: MainMenuProps) => {
  // Makes a click handler out of a choice handler. The browser's default for the click is stopped
  // first, then the menu closes, then the choice runs. The entry may be missing and is passed on
  // as undefined, for which the handlers built from the store do nothing.
  const select =
    (choose: (entry?: LastAccessedItem) => void) =>
    (event: MouseEvent, entry?: LastAccessedItem) => {
      event.preventDefault()
      props.onCloseMenu?.()
      choose(entry)
    }
  return (
    <MainMenuView
      {...props}
      avatar={
        <Avatar
          model={userProfile}
          className="MainMenu__header__avatar"
          iconClass="MainMenu__header__avatarIcon"
          displayWidth={AVATAR_SIZE}
          displayHeight={AVATAR_SIZE}
          targetWidth={AVATAR_SIZE}
          targetHeight={AVATAR_SIZE}
        />
      }
      onSelectProject={select(onSelectProject)}
      onSelectAsset={select(onSelectAsset)}
    />
  )
}

/** What the legacy frame around the menu gives. */
type OuterProps = Pick<
  MainMenuData,
  'onCloseMenu' | 'permissions' | 'unseenPriority' | 'unseenChat' | 'waitingWork'
>

/** The main menu, supplied from the store. */
export const MainMenu = fuse<OuterProps, MainMenuProps>((state$, dispatch) => {
  // If `mayLeave` resolves to a falsy value nothing is dispatched, so both the selection and the
  // page stay as they are. The selection goes before `stateGo`, so the store has been told of the
  // choice by the time the page is asked for. The handlers below do not wait for the promise.
  const open = async (choice: ReduxAction, state: string) => {
    if (!(await mayLeave())) return
    dispatch(choice)
    dispatch(stateGo(state, undefined, AGREED))
  }
  // These are spread after the outer props, so they replace any of the same name from outside.
  // They are made outside the stream and stay the same functions from one emission to the next.
  const handlers = {
    onShowUserMenu: () => void dispatch(profileModal.actions.showModal()),
    onSelectProject(project?: LastAccessedItem) {
      if (project) open(selectedProject(project.id), projectTasksStates.tasks)
    },
    onSelectAsset(asset?: LastAccessedItem) {
      if (asset) open(selectedAsset(asset.id), assetsStates.assetsHome)
    },
  }
  // The view gets its first props once each of these streams has emitted. The recent entries start
  // with empty lists, so they do not hold the menu back while no organization is known.
  return (props$) =>
    combineLatest({
      outer: props$,
      menuTimerProps: new MenuTimerController(state$).props$(),
      recent: buildRecentEntries$(state$),
      hasLost: state$.pipe(
        map(getAnswerDrafts),
        distinctUntilChanged(),
        map((drafts) => findLost(drafts).length > 0),
      ),
      navState: state$.pipe(map(getRouter), distinctUntilChanged()),
      modelState: state$.pipe(
        map(getModelState),
        distinctUntilChanged(),
        // Members may change their own name beside the menu.
        switchMap((model) => model.user?.$observe().pipe(map(() => model)) ?? of(model)),
      ),
    }).pipe(
      map(({ outer, recent, modelState, hasLost, ...supplied }) => ({
        ...outer,
        ...recent,
        ...supplied,
        ...handlers,
        onShowLost: hasLost
          ? () => {
              outer.onCloseMenu?.()
              dispatch(showLostAnswers())
            }
          : undefined,
        modelState,
        userProfile: modelState.userProfile,
        notificationButton: (
          <NotificationPanelButton
            className="MainMenu__NotificationButton"
            onClick={outer.onCloseMenu}
          />
        ),
      })),
    )
})(MainMenuComponent)
