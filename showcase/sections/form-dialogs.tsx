import { useEffect, useRef } from 'react'
import { applyMiddleware, combineReducers, legacy_createStore as createStore } from 'redux'
import { mergeMap, of, throwError, timer } from 'rxjs'
import { type DialogFormProps, FormModalHOC } from '~/core-components/entry/form/form-modal'
import { buildLogger } from '~/core-utilities/logging/logger'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import type { EpicDependencies } from '~/state/epics/epic'
import { createEpicMiddleware } from '~/state/epics/epic-middleware'
import { ModalManager } from '~/state/modals/modal-manager'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
} from '~/state/modals/request-modal-builders'
import { buildState$, type StoreService } from '~/state/store/store-service'
import type { Section } from '../section'

interface Project {
  id: string
  name: string
}

type Values = Pick<Project, 'name'>

const ProjectForm = ({
  model,
  isSaving,
  onSave,
  triggerSave$,
}: DialogFormProps<Values, Partial<Project> | null | undefined>) => {
  const form = useRef<HTMLFormElement>(null)
  useEffect(() => {
    const saving = triggerSave$.subscribe(() => {
      const name = new FormData(form.current ?? undefined).get('name')
      onSave({ name: String(name) })
    })
    return () => saving.unsubscribe()
  }, [triggerSave$, onSave])
  return (
    <form ref={form} onSubmit={(event) => event.preventDefault()}>
      <label>
        <span className="input-label">Name</span>
        <input name="name" defaultValue={model?.name} disabled={isSaving} />
      </label>
    </form>
  )
}

/** A server that takes its time, and refuses projects without a name. */
const answer = ({ body }: HttpRequestConfig) =>
  timer(1200).pipe(
    mergeMap(() =>
      String(body).includes('"name":""')
        ? throwError(() => ({ status: 400 }))
        : of({ status: 200 } as HttpResponse),
    ),
  )

const sliceOf = (name: string) => (state: object) =>
  (state as Record<string, unknown>)[name] as never

function startDialogs() {
  provideApiToken(() => 'showcase')
  const common = { path: 'projects', logger: buildLogger('showcase') }
  const create = buildCreateRequestModal<Values>({
    ...common,
    prefix: '@@showcase/create',
    getState: sliceOf('create'),
    modalComponent: FormModalHOC(ProjectForm, { modalHeaderLabel: 'projects.create.header.label' }),
  })
  const update = buildUpdateRequestModal<Project, Values>({
    ...common,
    prefix: '@@showcase/update',
    getState: sliceOf('update'),
    modalComponent: FormModalHOC(ProjectForm, { modalHeaderLabel: 'projects.select.edit.label' }),
  })
  for (const { reduxRequest } of [create, update])
    Object.assign(reduxRequest.options.requestFactory, { ajax: answer })

  const dependencies: Partial<EpicDependencies> = {}
  const epics = [create, update].flatMap(({ requestModal }) => requestModal.epics.epics)
  const store = createStore(
    combineReducers({
      create: create.requestModal.reducers.reducer,
      update: update.requestModal.reducers.reducer,
    }),
    undefined,
    applyMiddleware(createEpicMiddleware(epics, dependencies as EpicDependencies)),
  )
  const service = { ...store, state$: buildState$(store) } as unknown as StoreService
  dependencies.modalManager = new ModalManager({}, service)
  const { dispatch } = service
  return {
    create: () => dispatch(create.requestModal.actions.showModal()),
    update: (model: Project) => dispatch(update.requestModal.actions.showModal({ model })),
  }
}

let dialogs: ReturnType<typeof startDialogs> | undefined
const getDialogs = () => {
  dialogs ??= startDialogs()
  return dialogs
}

export const section: Section = {
  name: 'Form dialogs',
  group: 'Components',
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
