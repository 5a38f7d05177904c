/*
 * Gives code that expects a mutable model object a face on the redux store: reading a record runs
 * a selector on the present state, and setting one dispatches an action, so the object keeps no
 * record itself. A move to a whole context goes through `hydrate`, which hands a deferred to the
 * dispatched action and leaves the loading to whoever handles that. Building the model also fills
 * the module variable that `translate` reads and registers how the current organization is found,
 * so `buildAppModel` has to run before either is used.
 */
import { map, type Observable, take } from 'rxjs'
import { provideCurrentOrganization } from '~/core-utilities/current-organization'
import { getAsLink } from '~/core-utilities/links'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { injectable, type Services } from '~/platform/services'
import type { MessageParams, TranslateService } from '~/platform/translation'
import type { StoreService } from '~/state/store/store-service'
import {
  assignAssetProjectToModel,
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  assignUserToModel,
} from './actions'
import { getNextModel, getShownId } from './choices'
import { hydrateModel, type NextModel } from './hydrate-model'
import type { ModelState } from './model-state'
import {
  getAsset,
  getAssetProject,
  getModelState,
  getOrganization,
  getOrgProfile,
  getProject,
  getUser,
} from './selectors'

export * from '~/core-utilities/links'
export * from '~/domain/redux-utils'

type Held<Name extends keyof ModelState> = ModelState[Name]

/** The legacy layer's window on the current records; the store holds them. */
export class AppModel {
  keyChain: unknown = null
  readonly userPreferences = undefined

  constructor(
    private readonly store: Pick<StoreService, 'getState' | 'dispatch'>,
    private readonly $q: Services['$q'],
  ) {}

  get user() {
    return getUser(this.store.getState())
  }
  set user(user: Held<'user'>) {
    this.store.dispatch(assignUserToModel(user))
  }

  get organization() {
    return getOrganization(this.store.getState())
  }
  set organization(organization: Held<'organization'>) {
    this.store.dispatch(assignOrganizationToModel(organization))
  }

  /**
   * Can only be read here: there is no setter, as the profile is put into the store by actions of
   * its own.
   */
  get orgProfile() {
    return getOrgProfile(this.store.getState())
  }

  get project() {
    return getProject(this.store.getState())
  }
  set project(project: Held<'project'>) {
    this.store.dispatch(assignProjectToModel(project))
  }

  get asset() {
    return getAsset(this.store.getState())
  }
  set asset(asset: Held<'asset'>) {
    this.store.dispatch(assignAssetToModel(asset))
  }

  get assetProject() {
    return getAssetProject(this.store.getState())
  }
  set assetProject(assetProject: Held<'assetProject'>) {
    this.store.dispatch(assignAssetProjectToModel(assetProject))
  }

  serialize() {
    // Each of these reads goes through its getter, and so through the selectors, to the store.
    const { organization, project, asset, assetProject } = this
    return {
      organization: getAsLink(organization),
      project: getAsLink(project),
      asset: getAsLink(asset),
      assetProject: getAsLink(assetProject),
    }
  }

  /**
   * Moves the whole model to the given records; what is missing becomes none. The promise resolves
   * with the records once they are the current ones, and rejects when one cannot be loaded.
   */
  hydrate(next: NextModel) {
    const deferred = this.$q.defer<object | undefined>()
    // Both comparisons below work on this one snapshot, taken before anything is dispatched.
    const state = this.store.getState()
    const action =
      hydrateModel(getModelState(state), next, deferred) ??
      // It is there, but about to leave for what was chosen before.
      hydrateModel(getNextModel(state), next, deferred)
    // The action carries the deferred along, to be settled by its handler. Without an action
    // nobody would ever answer, so the promise is resolved here.
    if (action) this.store.dispatch(action)
    else deferred.resolve(undefined)
    return deferred.promise
  }
}

let $translate: TranslateService | undefined

/** A text as a property for components that a stream supplies. */
export function translate<Label extends string>(
  messageId: string,
  labelProp: Label,
  params?: MessageParams,
): Observable<Record<Label, string>> {
  // Checked at the call itself, so the error is thrown before there is a stream to subscribe to.
  const service = $translate
  if (!service)
    throw new Error(
      'AppModel has not been initialized properly. If this is a test, you must mock AppModel and $domain.',
    )
  // The text is looked up when `loaded$` emits, not at the call. The stream completes after that
  // one value: with the label `title` it gives `{ title: text }`.
  return service.loaded$.pipe(
    take(1),
    map(() => ({ [labelProp]: service.text(messageId, params) }) as Record<Label, string>),
  )
}

export const buildAppModel = injectable(
  ['$ngRedux', '$q', '$translate'],
  (store, $q, translations) => {
    $translate = translations
    // The state is read whenever the function is called. While the record of a chosen organization
    // still loads, its id is given here already.
    provideCurrentOrganization(() => {
      const id = getShownId(store.getState(), 'organization')
      return id ? { id, collection: ORGANIZATION_COLLECTION } : null
    })
    return new AppModel(store, $q)
  },
)

declare module '~/platform/services' {
  interface Services {
    $model: AppModel
  }
}
