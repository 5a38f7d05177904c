import { catchError, EMPTY, filter, from, map, of, switchMap, takeUntil } from 'rxjs'
import { judgeFailure } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { DomainClass } from '~/domain/entities'
import { keyIsValid } from '~/domain/realtime/keys'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import type { RootState } from '~/state/root-state'
import { recordNotFound } from './actions'
import { getNextModel } from './choices'
import { buildLogger } from './logger'
import { NAVIGATION_TARGETS } from './services/navigation-targets'
import { syncModel } from './sync-model'

const logger = buildLogger('epics')

const SERVICES = ['$injector', 'FirebaseConnectionService'] as const

declare module '~/platform/pages/page-state' {
  interface PageData {
    /** The record that the page's address names. It brings the place that it belongs to. */
    record?: {
      /** The parameter that holds its id. */
      param: 'taskId' | 'requirementId' | 'formId' | 'id'
      className: string
    }
  }
}

/**
 * A page that is opened by its address brings the organization, project and asset of its record. What the
 * device can't tell of them comes with the next connection.
 */
export const onNavEpic = injectEpic(SERVICES, (action$, store, dependencies) => {
  const connection = dependencies.FirebaseConnectionService
  return action$.pipe(
    ofType(stateChangeSuccess),
    map(({ payload: { currentState, currentParams } }) => {
      const { record } = currentState.data ?? {}
      return record && { ...record, id: currentParams[record.param] }
    }),
    switchMap((page) => {
      if (!page) return EMPTY
      const { id, className } = page
      if (!id || !keyIsValid(id)) return of(recordNotFound())
      /** From a model to the place of the record, once that is known. */
      let findStep: ((state: RootState) => ReduxAction | null) | undefined
      const find = async () => {
        const Class = dependencies.$injector.get<DomainClass>(className)
        const record = await Class.$get(String(id))
        if (!record) return recordNotFound()
        const place = NAVIGATION_TARGETS[getCollection(record) ?? '']?.model?.(record)
        if (!place) return null
        const [orgId, projectId, assetId] = [place.organization, place.project, place.asset].map(
          getId,
        )
        findStep = (state) => syncModel(state, orgId, projectId, 'asset' in place, assetId)
        // The model may have moved on meanwhile, or be about to.
        const state = store.getState()
        return findStep({ ...state, model: getNextModel(state) })
      }
      const tryOnce = () =>
        from(find()).pipe(
          catchError((err) => {
            if (judgeFailure(err) === 'not allowed') return of(recordNotFound())
            logger[connection.online ? 'error' : 'info']({ err }, 'onNavEpic')
            return EMPTY
          }),
        )
      // From there on its member may be on their way to another one.
      const hasArrived = () => findStep?.(store.getState()) === null
      return connection.online$.pipe(
        filter((isOnline, index) => isOnline || index === 0),
        switchMap(tryOnce),
        takeUntil(action$.pipe(filter(hasArrived))),
      )
    }),
    filter((action) => action !== null),
    catchError(epicErrorHandler(logger, 'onNavEpic')),
  )
})
