import { catchError, debounceTime, delay, filter, map, merge, tap } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import type { RootState } from '~/state/root-state'
import { assignAssetToModel, assignOrganizationToModel, assignProjectToModel } from './actions'
import { getNextModel } from './choices'
import { hydrateModel, type NextModel } from './hydrate-model'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

/** In ms: whoever moves the model leads on to another page, and this one keeps its own place. */
const MOVE_TIME = 300

interface Step {
  /** Of the step in the browser's history: the next one starts with a copy of this. */
  key?: string
  userId: string | null
  place: NextModel
}

/** It keeps a value with each step. Older browsers have no such thing. */
const getHistory = () => (globalThis as Partial<Pick<Window, 'navigation'>>).navigation

function keepPlace(state: RootState) {
  const history = getHistory()
  const link = (record: object | null) => record && { id: getId(record) }
  const { organization, project, asset } = getNextModel(state)
  const step: Step = {
    key: history?.currentEntry?.key,
    userId: getSignedInUserId(),
    place: { organization: link(organization), project: link(project), asset: link(asset) },
  }
  history?.updateCurrentEntry({ state: step })
}

/** Where the member was on this step before; nothing on a new one. */
function findPlace() {
  const entry = getHistory()?.currentEntry
  const step = entry?.getState() as Step | undefined
  const isTheirs = step?.key === entry?.key && step?.userId === getSignedInUserId()
  return isTheirs && step?.place.organization ? step.place : null
}

const listPending = ({ choices }: RootState) => Object.values(choices.pending)

/** Back leads to the page that was left, about the same project, though its address names none. */
export const onReturn: Epic = (action$, store) => {
  const return$ = action$.pipe(
    ofType(stateChangeSuccess),
    // A page has its step in the history once the router has written its address.
    delay(0),
    // Until then it is still looked up where the member was.
    filter(() => listPending(store.getState()).every(({ id }) => id !== undefined)),
    map(({ payload: { currentState } }) => {
      const state = store.getState()
      const { about, record } = currentState.data ?? {}
      const place = about && !record ? findPlace() : null
      const move = place && hydrateModel(getNextModel(state), place)
      if (!move) keepPlace(state)
      return move
    }),
  )
  const stay$ = action$.pipe(
    ofType(assignOrganizationToModel, assignProjectToModel, assignAssetToModel, stateChangeSuccess),
    debounceTime(MOVE_TIME),
    filter(() => listPending(store.getState()).length === 0),
    tap(() => keepPlace(store.getState())),
    map(() => null),
  )
  return merge(return$, stay$).pipe(
    filter((action) => action !== null),
    catchError(epicErrorHandler(logger, 'onReturn')),
  )
}
