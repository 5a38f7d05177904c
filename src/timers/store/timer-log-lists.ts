/*
 * Builds the two task logs, one for asset tasks and one for project tasks, from one factory, so
 * that they share sorting, cache, sync notifier and preview epics and differ in state slice, path
 * and target collection. The component options then group the sorted entries by day for display.
 */
import { groupByDate } from '~/core-components/entry/dates/group-by-date'
import { dayjs } from '~/core-utilities/dates'
import { createRecentStore } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ReduxObservableListOptions } from '~/state/lists/list-options'
import type { ListItem } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { getTaskCollection } from '~/tasks/names'
import { TaskType } from '~/tasks/task-type'
import { logger } from '~/timers/logger'
import { TIMER_ACTIVITIES_COLLECTION } from '~/timers/names'
import type { TimeEntry } from '~/timers/time-entry'
import { PreviewTimerLogEpics } from './preview-epics'
import { getAssetTaskLog, getProjectTaskLog } from './selectors'

/** The logs of the tasks that were open last. */
const logStorage = createRecentStore({
  storeName: 'redux-storage-timer-logs',
  description: 'Cache timer logs lists',
  cacheSize: 50,
})

type Entry = ListItem<TimeEntry>

/**
 * An entry still going on has no end and is placed by its start; one with neither time goes to the
 * top. An entry from 1 to 5 thus stands before an open one started at 4.
 */
const getSortTime = ({ start, end }: Entry) => end ?? start ?? Number.POSITIVE_INFINITY

/**
 * Newest first. The array passed in is itself reordered, as Array.sort does.
 */
export const applySortOptions = (entries: Entry[]) =>
  entries.sort((a, b) => getSortTime(b) - getSortTime(a))

/** What the two kinds of log have of their own. */
type LogOptions = Pick<ReduxObservableListOptions<TimeEntry>, 'prefix' | 'getState' | 'listPath'>

function buildTimerLogList(options: LogOptions, { taskType }: { taskType: TaskType }) {
  // Used twice below: for the channel of the sync notifier and to pick the timers whose previews
  // belong in this log. The two must agree.
  const targetCollection = getTaskCollection(taskType)
  const reduxList = new ReduxList<TimeEntry>({
    ...BASE_REDUX_LIST_OPTIONS,
    hasParentId: true,
    applySortOptions,
    syncNotifier: buildParentChannelSyncNotifier(targetCollection, TIMER_ACTIVITIES_COLLECTION),
    cacheOptions: { localForage: logStorage, getKey: (taskId) => `timerLog-${taskId}` },
    logger,
    ...options,
  })
  const { getState } = options
  // The list has to exist first, as the epics dispatch through its actions. They are then added to
  // the list's own epics, so whoever runs those runs the previews as well.
  const previews = new PreviewTimerLogEpics(reduxList.actions, { targetCollection, getState })
  reduxList.epics.addEpics(previews.epics)
  return reduxList
}

export const assetTaskLog = buildTimerLogList(
  {
    ...getAssetTaskLog,
    listPath: (taskId) => `asset-tasks/${taskId}/${TIMER_ACTIVITIES_COLLECTION}`,
  },
  { taskType: TaskType.ASSET },
)

export const projectTaskLog = buildTimerLogList(
  {
    ...getProjectTaskLog,
    listPath: (taskId) => `project-tasks/${taskId}/${TIMER_ACTIVITIES_COLLECTION}`,
  },
  { taskType: TaskType.PROJECT },
)

/**
 * In the device's time zone. It serves as both group key and formatter, so a group's date stays a
 * number of milliseconds.
 */
const toMidnight = (moment: number) => dayjs(moment).startOf('day').valueOf()

/** For both logs: each day's entries stand under its date. */
export const componentOptions = applyDefaultReduxListComponentOptions(projectTaskLog.options, {
  listTransform: groupByDate<Entry>({
    // The start decides the day, though sorting goes by the end: work from 23:30 to 00:30 stands
    // under the earlier day.
    dateGetter: ({ start }) => toMidnight(start),
    dateFormatter: toMidnight,
  }),
})
