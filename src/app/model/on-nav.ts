import { catchError, EMPTY, filter, from, map, switchMap } from 'rxjs'
import {
  assetFileRequirementStates,
  assetFormRequirementStates,
  assetsStates,
  assetTasksStates,
  projectFileRequirementStates,
  projectFormRequirementStates,
  projectTasksStates,
  templateTasksStates,
} from '~/app/navigation/state-names'
import { getCollection, getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { DomainClass } from '~/domain/entities'
import { keyIsValid } from '~/domain/realtime/keys'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { getNextModel } from './choices'
import { buildLogger } from './logger'
import { NAVIGATION_TARGETS } from './services/navigation-targets'
import { syncModel } from './sync-model'

const logger = buildLogger('epics')

interface RecordPages {
  /** The parameter that holds the record's id. */
  param: 'taskId' | 'requirementId' | 'id'
  className: string
}

const pagesOf = (states: object, pages: RecordPages) =>
  Object.values(states).map((state: string) => [state, pages] as const)

const taskPages = ({ tasks, ...states }: { tasks: string }, className: string) =>
  pagesOf(states, { param: 'taskId', className })

const requirementPages = (states: object, className: string) =>
  pagesOf(states, { param: 'requirementId', className })

const { assetsDataTagsTaggables, assetsDataTagsManage } = assetsStates
const tagStates = { assetsDataTagsTaggables, assetsDataTagsManage }

const PAGES = new Map<string, RecordPages>([
  ...taskPages(assetTasksStates, 'AssetTaskDomain'),
  ...taskPages(projectTasksStates, 'TaskDomain'),
  ...taskPages(templateTasksStates, 'TaskDomain'),
  ...requirementPages(assetFileRequirementStates, 'AssetFileRequirementDomain'),
  ...requirementPages(assetFormRequirementStates, 'AssetFormRequirementDomain'),
  ...requirementPages(projectFileRequirementStates, 'FileRequirementDomain'),
  ...requirementPages(projectFormRequirementStates, 'FormRequirementDomain'),
  ...pagesOf(tagStates, { param: 'id', className: 'AssetDomain' }),
])

/** Whether the page's address names a record, which brings the place that it belongs to. */
export const bringsItsPlace = (stateName: string) => PAGES.has(stateName)

/** A page that is opened by its address brings the organization, project and asset of its record. */
export const onNavEpic = injectEpic(['$injector'], (action$, store, dependencies) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    map(({ payload: { currentState, currentParams } }) => {
      const pages = PAGES.get(currentState.name)
      return pages && { ...pages, id: currentParams[pages.param] }
    }),
    filter((page) => page !== undefined),
    switchMap(({ id, className }) => {
      if (!id || !keyIsValid(id)) return EMPTY
      const find = async () => {
        const Class = dependencies.$injector.get<DomainClass>(className)
        const record = await Class.$get(String(id))
        const place = NAVIGATION_TARGETS[getCollection(record) ?? '']?.model?.(record ?? {})
        if (!place) return null
        // The model may have moved on meanwhile, or be about to.
        const state = store.getState()
        const next = { ...state, model: getNextModel(state) }
        const [orgId, projectId, assetId] = [place.organization, place.project, place.asset].map(
          getId,
        )
        return syncModel(next, orgId, projectId, 'asset' in place, assetId)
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
