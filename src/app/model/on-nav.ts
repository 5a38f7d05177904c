import { catchError, EMPTY, filter, from, map, switchMap } from 'rxjs'
import {
  assetFileRequirementStates,
  assetFormRequirementStates,
  assetTasksStates,
  projectFileRequirementStates,
  projectFormRequirementStates,
  projectTasksStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { getLinkId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { DomainClass } from '~/domain/entities'
import { keyIsValid } from '~/domain/realtime/keys'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { keepModel } from './actions'
import { buildLogger } from './logger'
import { syncModel } from './sync-model'

const logger = buildLogger('epics')

/** Where a task or a requirement belongs. */
interface PlacedRecord {
  org?: string
  prj?: string
  ast?: string
}

interface RecordPages {
  /** The parameter that holds the record's id. */
  param: 'taskId' | 'requirementId'
  className: string
  isOfAsset: boolean
}

const pagesOf = (states: object, pages: RecordPages) =>
  Object.values(states).map((state: string) => [state, pages] as const)

const taskPages = ({ tasks, ...states }: { tasks: string }, className: string, isOfAsset = false) =>
  pagesOf(states, { param: 'taskId', className, isOfAsset })

const requirementPages = (states: object, className: string, isOfAsset = false) =>
  pagesOf(states, { param: 'requirementId', className, isOfAsset })

const PAGES = new Map<string, RecordPages>([
  ...taskPages(assetTasksStates, 'AssetTaskDomain', true),
  ...taskPages(projectTasksStates, 'TaskDomain'),
  ...taskPages(templateTasksStates, 'TaskDomain'),
  ...requirementPages(assetFileRequirementStates, 'AssetFileRequirementDomain', true),
  ...requirementPages(assetFormRequirementStates, 'AssetFormRequirementDomain', true),
  ...requirementPages(projectFileRequirementStates, 'FileRequirementDomain'),
  ...requirementPages(projectFormRequirementStates, 'FormRequirementDomain'),
])

/** A page that is opened by its address brings the organization, project and asset of its record. */
export const onNavEpic = injectEpic(['$injector'], (action$, store, dependencies) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    map(({ payload: { currentState, currentParams } }) => {
      const pages = PAGES.get(currentState.name)
      return pages && { ...pages, id: currentParams[pages.param] }
    }),
    filter((page) => page !== undefined),
    switchMap(({ id, className, isOfAsset }) => {
      if (!id || !keyIsValid(id)) return EMPTY
      const find = async () => {
        const Class = dependencies.$injector.get<DomainClass>(className)
        const record = await Class.$get(String(id))
        if (!record) return null
        const { org, prj, ast } = record as PlacedRecord
        const projectId = prj ?? getLinkId(record, 'project')
        // The model may have moved on meanwhile, or be about to leave for what was chosen before.
        return syncModel(store.getState(), org, projectId, isOfAsset, ast) ?? keepModel()
      }
      return from(find()).pipe(
        catchError((err) => {
          logger.error({ err }, 'onNavEpic')
          return EMPTY
        }),
      )
    }),
    filter((action) => action !== null),
    catchError(epicErrorHandler(logger, 'onNavEpic')),
  ),
)
