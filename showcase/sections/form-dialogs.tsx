/*
 * Runs the create and update request modals on a small Redux store of their own, with a fake
 * server in place of HTTP. The first click builds everything: modals, AngularJS services, epics,
 * store and modal manager. After that, each button dispatches a showModal action, and the reducers
 * and epics of the modals carry on from there.
 */
import angular from 'angular'
import { applyMiddleware, combineReducers, legacy_createStore as createStore } from 'redux'
import { mergeMap, of, throwError, timer } from 'rxjs'
import { buildFormModal } from '~/core-components/entry/form'
import { toastModule } from '~/core-components/overlays/toast'
import { buildLogger } from '~/core-utilities/logging/logger'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import type { EpicDependencies } from '~/state/epics/epic'
import { createEpicMiddleware } from '~/state/epics/epic-middleware'
import { ModalManager } from '~/state/modals/modal-manager'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import { buildState$, type StoreService } from '~/state/store/store-service'
import type { Section } from '../section'
import { showcaseModule } from '../start-services'

interface Project {
  id: string
  name: string
}

const fields = {
  name: { label: 'projects.properties.name.label', constraints: { nullable: false } },
  description: { label: 'projects.properties.description.label', type: 'text_long' },
} as const

/** A server that takes its time, and refuses projects without a name. */
const answer = ({ body }: HttpRequestConfig) =>
  timer(1200).pipe(
    mergeMap(() =>
      String(body).includes('"name":""')
        ? throwError(() => ({ status: 400 }))
        : of({ status: 200 } as HttpResponse),
    ),
  )

/**
 * The keys must match those given to combineReducers, because each modal finds its own slice
 * through getState.
 */
interface State {
  create: RequestModalState<object>
  update: RequestModalState<{ model: Project }>
}

const toState = (rootState: object) => rootState as State

function startDialogs() {
  provideApiToken(() => 'showcase')
  const common = { path: 'projects', logger: buildLogger('showcase') }
  const create = buildCreateRequestModal<object, Partial<Project>>({
    ...common,
    prefix: '@@showcase/create',
    getState: (rootState) => toState(rootState).create,
    modalComponent: buildFormModal({ title: 'projects.create.header.label', fields }),
  })
  const update = buildUpdateRequestModal<{ model: Project }, Partial<Project>>({
    ...common,
    prefix: '@@showcase/update',
    getState: (rootState) => toState(rootState).update,
    modalComponent: buildFormModal({ title: 'projects.select.edit.label', fields }),
  })
  // Swaps the ajax function of both request factories for the delayed answer, before any dialog
  // can be shown, so that saving stays within the page.
  for (const { reduxRequest } of [create, update])
    Object.assign(reduxRequest.options.requestFactory, { ajax: answer })

  // Builds an injector without bootstrapping an application. In that case "ng" has to be listed by
  // hand, and the true asks for strict injection, where functions must name their dependencies
  // explicitly.
  const injector = angular.injector(['ng', showcaseModule, toastModule], true)
  // Partial because modalManager can't exist yet: it needs the store, the store needs the
  // middleware, and the middleware takes this object. The manager is added to the same object
  // further down, before the first action from a button.
  const dependencies: Partial<EpicDependencies> = {
    $toast: injector.get('$toast'),
    $translate: injector.get('$translate'),
  }
  const epics = [create, update].flatMap(({ requestModal }) => requestModal.epics.epics)
  // The undefined is the preloaded state, so each reducer supplies its own initial state.
  const store = createStore(
    combineReducers({
      create: create.requestModal.reducers.reducer,
      update: update.requestModal.reducers.reducer,
    }),
    undefined,
    applyMiddleware(createEpicMiddleware(epics, dependencies as EpicDependencies)),
  )
  // Spreading copies the store's functions. Redux's own don't rely on "this", so dispatch can also
  // be pulled out on its own below.
  const service = { ...store, state$: buildState$(store) } as unknown as StoreService
  dependencies.modalManager = new ModalManager({}, service)
  const { dispatch } = service
  return {
    create: () => dispatch(create.requestModal.actions.showModal()),
    update: (model: Project) => dispatch(update.requestModal.actions.showModal({ model })),
  }
}

/**
 * Kept at module level so that further clicks, and further renders of the section, reuse one store
 * and one set of modals.
 */
let dialogs: ReturnType<typeof startDialogs> | undefined
const getDialogs = () => {
  dialogs ??= startDialogs()
  return dialogs
}

export const section: Section = {
  name: 'Form dialogs',
  group: 'Components',
  // getDialogs is called inside the click handlers and not while rendering, so just looking at the
  // section starts nothing. Edit passes a whole project, which becomes the model of the update
  // modal.
  render: () => (
    <>
      <h3 className="Showcase__caption">Saving without a name fails</h3>
      <div className="Showcase__row">
        <button type="button" className="button" onClick={() => getDialogs().create()}>
          Create
        </button>
        <button
          type="button"
          className="button"
          onClick={() => getDialogs().update({ id: 'p1', name: 'North mast' })}
        >
          Edit
        </button>
      </div>
    </>
  ),
}
