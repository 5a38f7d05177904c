/*
 * Plays sequences of model and route actions against a test model and checks whether the member is
 * led to a list, and with which message. The steps are built up from shared beginnings, each
 * adding one record to the one before. The large table covers single ways out; the last test
 * covers losing the same organization twice in a row.
 */
import { NEVER } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  assetProjectDeleted,
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  organizationDeleted,
  projectDeleted,
  recordNotFound,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from '~/app/model/actions'
import { onPrjOrAstChanged } from '~/app/model/joined-asset'
import { at, startTestModel } from '~/app/model/test-model'
import type { PageData } from '~/platform/pages/page-state'
import { stateChangeSuccess } from '~/platform/router-store'
import { onLostPage } from './on-lost-page'
import { animatedStateGo, BY_ITSELF } from './router-actions'
import { assetProjectStates, assetsStates, navStates, projectTasksStates } from './state-names'

const GONE = 'state.gone.message'
const { orgsList, projectsList, assetsList, assetProjectsList } = navStates

// The epic waits before it looks for what is missing, so the tests need to move the clock
// themselves.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * Stands for a page that has just been entered. `about` names the record it depends on, and
 * `record` marks a page that may bring its own place.
 */
const open = (name: string, about?: PageData['about'], record?: PageData['record']) =>
  stateChangeSuccess({
    currentState: { name, data: { about, record } },
    currentParams: { taskId: 't1' },
  } as never)

const tasks = open(projectTasksStates.tasks, 'project')
/**
 * As long as its record has not been reported missing, such a page is not led away for lack of a
 * project.
 */
const task = open(projectTasksStates.requirements, 'project', {
  param: 'taskId',
  className: 'TaskDomain',
})
const assetHome = open(assetsStates.assetsHome, 'asset')
const assetTasks = open(assetProjectStates.tasks, 'assetProject')
const settings = open('app.settings')

/**
 * The explicit null says that nothing is chosen. Without it, project and asset count as still
 * being looked up, and no page would be left for them.
 */
const inOrganization = [
  assignOrganizationToModel(at('o1')),
  selectedProject(null),
  selectedAsset(null),
]
const inProject = [...inOrganization, assignProjectToModel(at('p1'))]
const inAsset = [...inProject, assignAssetToModel(at('a1'))]
/**
 * The asset-project comes last: on its arrival the epic notes which project and asset are current,
 * so both must be in the model by then.
 */
const inAssetProject = [...inAsset, assignAssetProjectToModel(at('a1p1'))]

// A row without a list expects the member to stay. A project deleted before its page opens still
// gives the message for later: `projectDeleted` sets it, and the page of tasks then finds no
// project and uses it instead of the question. With "p2" selected, the deletion of "p1" does not
// match the pending id, so nothing happens. Where one page follows on that of a deleted record,
// entering it resets the loss, and the member reads the question again.
it.each([
  [
    'of a new member',
    [tasks, selectedOrganization(null)],
    orgsList,
    'organizations.select.header.label',
  ],
  ['while it is looked up what comes back', [assignOrganizationToModel(at('o1')), tasks]],
  ['without a project', [...inOrganization, tasks], projectsList, 'projects.select.header.label'],
  ['without an asset', [...inProject, assetHome], assetsList, 'projects.assets.choose'],
  [
    'of another project than the asset',
    [...inAsset, assetTasks],
    assetProjectsList,
    'projects.assets.choose',
  ],
  ['that has all', [...inProject, tasks]],
  ['while its project loads', [...inOrganization, selectedProject('p1'), tasks]],
  ['of a record, which brings its place', [...inOrganization, task]],
  [
    'of a deleted record, without a current organization',
    [selectedOrganization(null), task, recordNotFound()],
    orgsList,
    GONE,
  ],
  ['of a deleted record, where all else is there', [...inProject, task, recordNotFound()]],
  [
    'that follows on one of a deleted record',
    [...inProject, task, recordNotFound(), tasks, selectedProject(null)],
    projectsList,
    'projects.select.header.label',
  ],
  ['that needs none', [selectedOrganization(null), settings]],
  [
    'that the member leaves for another',
    [...inAssetProject, assetTasks, assignAssetToModel(null), settings],
  ],
  [
    'of a project that went before',
    [...inProject, projectDeleted('p1'), assignProjectToModel(null), tasks],
    projectsList,
    GONE,
  ],
  ['of a deleted project', [...inProject, tasks, projectDeleted('p1')], projectsList, GONE],
  ['of a task in it', [...inProject, task, projectDeleted('p1')], projectsList, GONE],
  [
    'of a project that was deleted just now',
    [...inProject, tasks, projectDeleted('p1', 'deleted')],
    projectsList,
    'state.deleted.project.message',
  ],
  ['of another project', [...inProject, selectedProject('p2'), tasks, projectDeleted('p1')]],
  ['of a deleted organization', [...inProject, tasks, organizationDeleted('o1')], orgsList, GONE],
  [
    'of an asset taken out of the project',
    [...inAssetProject, assetHome, assetProjectDeleted('a1p1')],
    assetProjectsList,
    GONE,
  ],
  ['of an asset, without the project', [...inAsset, assetHome, projectDeleted('p1')]],
])('a page %s', async (_which, steps, list?: string, messageId?: string) => {
  const showI18nMessage = vi.fn()
  // The lookup of an asset-project yields null, which tells the epic that asset and project do not
  // belong together. The case of another project than the asset needs that answer.
  const app = startTestModel({
    epics: [onPrjOrAstChanged, onLostPage],
    services: {
      $toast: { showI18nMessage },
      FirebaseUtil: { firebaseRef: () => ({ observe: () => NEVER }) },
      AssetProjectDomain: { $get: async () => null },
    },
  })
  // All steps run in the same turn, so each relevant one replaces the timer of the one before and
  // only the last state is searched for gaps.
  for (const step of steps) app.dispatch(step)
  // This is longer than the 100 ms that the epic waits, and also lets the promises of the lookups
  // settle.
  await vi.advanceTimersByTimeAsync(200)
  const ways = app.actions.filter(({ type }) => type === animatedStateGo.TYPE)
  expect(ways.map(({ payload }) => payload)).toEqual(
    list ? [{ direction: 'exit', state: list, options: BY_ITSELF }] : [],
  )
  // The whole list of calls is compared, so a second message would fail the case as well.
  expect(showI18nMessage.mock.calls).toEqual(messageId ? [[{ messageId, type: 'info' }]] : [])
})

it('tells a removed member once, also where their records lead elsewhere first', async () => {
  const showI18nMessage = vi.fn()
  // The connection is given as online, since the epic trusts an answer about an asset-project only
  // then.
  const app = startTestModel({
    epics: [onLostPage],
    services: { $toast: { showI18nMessage }, FirebaseConnectionService: { online: true } },
  })
  const lose = [organizationDeleted('o1', 'closed'), assignOrganizationToModel(null)]
  // The first loss leads to the list of organizations and tells why. The page of tasks opens in
  // between, but it is not that list and is about a project, so the goal stays. The second loss
  // concerns a new page and leads away again, yet finds the same goal and stays silent.
  for (const step of [...inProject, task, ...lose, tasks, ...lose]) app.dispatch(step)
  await vi.advanceTimersByTimeAsync(200)
  const messageId = 'state.closed.organization.message'
  expect(showI18nMessage.mock.calls).toEqual([[{ messageId, type: 'info' }]])
})
