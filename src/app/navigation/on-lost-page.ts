import { distinctUntilKeyChanged, EMPTY, filter, map, merge, switchMap, tap, timer } from 'rxjs'
import * as model from '~/app/model/actions'
import { constructAssetProjectId } from '~/app/model/asset-project-id'
import { getPending } from '~/app/model/choices'
import { getAsset, getOrganization, getProject } from '~/app/model/selectors'
import { getId } from '~/core-utilities/links'
import type { MessageKey } from '~/i18n/en'
import {
  BY_ITSELF,
  stateChangeError,
  stateChangeStart,
  stateChangeSuccess,
} from '~/platform/router-store'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import type { RootState } from '~/state/root-state'
import { stateGoExit } from './router-actions'
import { getRouter } from './selectors'
import { assetsStates, navStates } from './state-names'

type Name = 'organization' | 'project' | 'asset' | 'assetProject'

declare module '~/platform/pages/page-state' {
  interface PageData {
    /** The current record that the page shows. The pages of an area inherit it. */
    about?: Name
  }
}

interface Place {
  /** What must be there, in the order in which a member chooses. */
  needs: readonly Name[]
  /** Where it is chosen, and what the member is asked for there. */
  list: string
  question: string
  deleted: typeof model.projectDeleted
  /** What the member is told who has lost it. */
  news: Record<model.Loss, MessageKey>
}

const PLACES: Record<Name, Place> = {
  organization: {
    needs: ['organization'],
    list: navStates.orgsList,
    question: 'organizations.select.header.label',
    deleted: model.organizationDeleted,
    news: {
      deleted: 'state.deleted.organization.message',
      closed: 'state.closed.organization.message',
    },
  },
  project: {
    needs: ['organization', 'project'],
    list: navStates.projectsList,
    question: 'projects.select.header.label',
    deleted: model.projectDeleted,
    news: { deleted: 'state.deleted.project.message', closed: 'state.closed.project.message' },
  },
  asset: {
    needs: ['organization', 'asset'],
    list: navStates.assetsList,
    question: 'projects.assets.choose',
    deleted: model.assetDeleted,
    news: { deleted: 'state.deleted.asset.message', closed: 'state.closed.asset.message' },
  },
  assetProject: {
    needs: ['organization', 'project', 'asset', 'assetProject'],
    list: navStates.assetProjectsList,
    question: 'projects.assets.choose',
    deleted: model.assetProjectDeleted,
    news: { deleted: 'state.deleted.asset.project.message', closed: 'state.closed.asset.message' },
  },
}

const RECORD_GONE = 'state.gone.message' satisfies MessageKey

/** In ms: whoever moves the model leads on to another page. */
const MOVE_TIME = 100

const getJoinedId = (state: RootState) =>
  constructAssetProjectId(getId(getProject(state)), getId(getAsset(state)))

const isAbout = (state: RootState, name: Name) => {
  const { currentState } = getRouter(state)
  const isOfAsset = currentState.name.startsWith(assetsStates.assetsRoot)
  // The pages of an asset also tell of the project in which it is looked at.
  const about = isOfAsset && state.model.assetProject ? 'assetProject' : currentState.data?.about
  return about !== undefined && PLACES[about].needs.includes(name)
}

/**
 * A page that has lost what it is about, or never had it, leads to where another one is chosen, and says
 * why.
 */
export const onLostPage = injectEpic(
  ['$toast', 'FirebaseConnectionService'],
  (action$, store, services) => {
    /** Something has gone whose page may open only later: what to tell then. */
    let news: MessageKey | undefined
    /** The list to which the member is on their way, knowing why. Other ways out may come between. */
    let goal: string | undefined
    /** The asset and project of which it is known whether they belong together. */
    let joinedId: string | null | undefined
    /** The record has gone that would have brought the page's place. */
    let hasLostRecord = false

    const findMissing = () => {
      const state = store.getState()
      const { data } = getRouter(state).currentState
      if (!data?.about || (data.record && !hasLostRecord)) return
      const isOnItsWay = (need: Name) =>
        need === 'assetProject' ? joinedId !== getJoinedId(state) : getPending(state, need)
      const missing = PLACES[data.about].needs.find(
        (need) => isOnItsWay(need) || !state.model[need],
      )
      return missing && !isOnItsWay(missing) ? missing : undefined
    }

    const deleted$ = merge(
      ...(Object.keys(PLACES) as Name[]).map((name) =>
        action$.pipe(
          ofType(PLACES[name].deleted),
          tap(({ payload: { loss } }) => {
            news = loss ? PLACES[name].news[loss] : RECORD_GONE
          }),
          filter(({ payload: { id } }) => {
            const state = store.getState()
            return (getPending(state, name)?.id ?? id) === id && isAbout(state, name)
          }),
          map(() => (getOrganization(store.getState()) ? name : 'organization')),
        ),
      ),
    )
    const missing$ = action$.pipe(
      tap(({ type }) => {
        if (type === stateChangeSuccess.TYPE) {
          hasLostRecord = false
          const { name, data } = getRouter(store.getState()).currentState
          if (name === goal || !data?.about) goal = undefined
        }
        if (type === model.recordNotFound.TYPE) hasLostRecord = true
        const isAnswer = type === model.assignAssetProjectToModel.TYPE
        if (isAnswer && services.FirebaseConnectionService.online)
          joinedId = getJoinedId(store.getState())
      }),
      ofType(
        stateChangeStart,
        stateChangeSuccess,
        stateChangeError,
        model.selectedOrganization,
        model.selectedProject,
        model.selectedAsset,
        model.hydrationFailed,
        model.recordNotFound,
        model.assignAssetProjectToModel,
      ),
      switchMap(({ type }) => (type === stateChangeStart.TYPE ? EMPTY : timer(MOVE_TIME))),
      map(findMissing),
      filter((name) => name !== undefined),
    )
    return merge(deleted$, missing$).pipe(
      map((name) => ({ ...PLACES[name], page: getRouter(store.getState()) })),
      // What goes away takes other things along.
      distinctUntilKeyChanged('page'),
      tap(({ list, question }) => {
        const messageId = news ?? (hasLostRecord ? RECORD_GONE : question)
        news = undefined
        if (goal === list) return
        goal = list
        services.$toast.showI18nMessage({ messageId, type: 'info' })
      }),
      map(({ list }) => stateGoExit({ state: list, options: BY_ITSELF })),
    )
  },
)
