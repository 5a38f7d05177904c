/*
 * Puts the app together from feature records, each of which may bring a module, epics, reducers,
 * stored paths and the like. Small records for parts without a feature of their own are defined
 * here and join the imported ones in one ordered array. `gather` walks that array and flattens one
 * kind of contribution, keeping the order, and the root epic and persistence are built from its
 * results. Two records need contributions of the whole array they belong to, so they call `gather`
 * inside functions that run later.
 */
import angular from 'angular'
import { activityFeedFeature } from '~/activity-feed'
import { exploreFeature } from '~/app/explore'
import { navigationUtilityEpics } from '~/app/navigation'
import { notificationsFeature } from '~/app/notifications'
import { buildDeleteErrorEpic } from '~/app/on-delete-error'
import { shellFeature } from '~/app/shell'
import { assetsFeature } from '~/assets'
import { authFeature } from '~/auth'
import { accessFeature } from '~/auth/access'
import { calendarFeature } from '~/calendar'
import { commentsFeature } from '~/comments'
import { coreComponentsModule } from '~/core-components'
import { epics as contextMenuEpics } from '~/core-components/overlays/context-menu'
import { dataTagsFeature } from '~/data-tags'
import { filesFeature } from '~/files'
import { formsFeature } from '~/forms'
import { config as configTranslateRedux, onChangeLanguage } from '~/i18n/language'
import { milestonesFeature } from '~/milestones'
import { organizationsFeature } from '~/organizations'
import { personnelFeature } from '~/personnel'
import { injectable } from '~/platform/services'
import { prioritiesFeature } from '~/priorities'
import { projectsFeature } from '~/projects'
import { requirementsFeature } from '~/requirements'
import { settingsFeature } from '~/settings'
import { positionTrackingFeature } from '~/settings/tracking'
import { defineFeature, type Feature } from '~/state/feature'
import { epics as modalEpics } from '~/state/modals/on-location-change'
import { epics as serverPingEpics } from '~/state/server/ping-server-epics'
import { startShippingLogs } from '~/state/server/server-stream'
import { guardUnstored } from '~/state/unsent/guard-unstored'
import { unsentEdits } from '~/state/unsent/unsent-edits'
import { UnsentRegistry } from '~/state/unsent/unsent-registry'
import { tasksFeature } from '~/tasks'
import { timersFeature } from '~/timers'
import { todoMessagesFeature } from '~/todo-messages'
import { userFeature } from '~/user'

const languageFeature = defineFeature({
  module: configTranslateRedux(angular).name,
  epics: [onChangeLanguage],
})

/**
 * The place of this record in the list puts the context menu's epics after those of comments and
 * before those of access.
 */
const kitFeature = defineFeature({
  module: coreComponentsModule,
  epics: contextMenuEpics,
  startUpServices: ['$toast'],
})

/**
 * The factory runs when `unsentWork` is first injected, and by then `features` is set. Calling
 * `gather` directly while this record is being built would fail, because the constant is
 * initialised further down. Each builder goes through `$injector.invoke`, so it receives the
 * services it names itself, and `unsentEdits` below is gathered like those of other features.
 */
const unsentWorkFeature = defineFeature({
  module: angular.module('app.unsent-work', []).factory(
    'unsentWork',
    injectable(
      ['$injector', '$ngRedux'],
      ($injector, $ngRedux) =>
        new UnsentRegistry(
          $ngRedux,
          gather(({ unsentWork }) => unsentWork).map((build) => $injector.invoke(build)),
        ),
    ),
  ).name,
  unsentWork: [unsentEdits],
  epics: [guardUnstored],
})

/**
 * Listed before the unsent work, so the modal epics come ahead of `guardUnstored`.
 */
const dialogsFeature = defineFeature({ epics: modalEpics })

const serverFeature = defineFeature({
  epics: [startShippingLogs, ...serverPingEpics],
  startUpServices: ['FirebaseConnectionService'],
})

/**
 * The delete error epic gets a function rather than a list, again because `features` does not
 * exist yet. The annotation as plain `Feature` hides which fields are set: reducers added here
 * would be missing from the slice types that the root reducer derives.
 */
const systemFeature: Feature = {
  epics: [
    buildDeleteErrorEpic(() => gather(({ deleteErrors }) => deleteErrors)),
    ...navigationUtilityEpics,
  ],
}

/**
 * All that the app is made of. The order is behaviour: an epic further down sees what one above it
 * answers before it sees the action itself. It is: translation, app model and navigation, assets,
 * accounts, chat, context menus and access, dialogs, milestones, organizations, people, priorities,
 * projects, requirements, settings, the server, system, tasks, timers, to-do messages, the user's
 * home, profile.
 */
export const features = [
  languageFeature,
  shellFeature,
  exploreFeature,
  assetsFeature,
  authFeature,
  commentsFeature,
  kitFeature,
  accessFeature,
  dialogsFeature,
  unsentWorkFeature,
  milestonesFeature,
  organizationsFeature,
  personnelFeature,
  prioritiesFeature,
  projectsFeature,
  requirementsFeature,
  settingsFeature,
  serverFeature,
  positionTrackingFeature,
  systemFeature,
  notificationsFeature,
  tasksFeature,
  timersFeature,
  activityFeedFeature,
  todoMessagesFeature,
  userFeature,
  calendarFeature,
  formsFeature,
  dataTagsFeature,
  filesFeature,
] as const

/** What all features together bring of one kind. */
export const gather = <Item>(pick: (feature: Feature) => readonly Item[] | undefined): Item[] =>
  features.flatMap((feature) => pick(feature) ?? [])
