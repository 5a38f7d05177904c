import type { AppModel } from '~/app/model/app-model'
import { getStateName } from '~/app/navigation/selectors'
import { APP_ROOT_STATE } from '~/app/navigation/state-names'
import { getCollection, getId, getLink } from '~/core-utilities/links'
import { AGREED } from '~/core-utilities/misc'
import { isLink } from '~/domain/entities'
import { keyIsValid } from '~/domain/realtime/keys'
import { stateGo } from '~/platform/router-store'
import { injectable, type Services } from '~/platform/services'
import { FILE_ASSET_COLLECTION } from '~/requirements/names'
import { mayLeave } from '~/state/modals/unsaved-entries'
import { NAVIGATION_TARGETS } from './navigation-targets'

interface Link {
  id: string
  collection: string
}

declare module '~/platform/services' {
  interface Services {
    appNavigatorService: AppNavigatorService
  }
}

/** Opens the page of any record, after moving the app model to where the record belongs. */
export class AppNavigatorService {
  private newest = 0

  constructor(
    private readonly $domain: Services['$domain'],
    private readonly $model: Pick<AppModel, 'hydrate'>,
    private readonly $q: Services['$q'],
    private readonly store: Pick<Services['$ngRedux'], 'dispatch' | 'getState'>,
  ) {}

  /** Throws at once for a collection that no entity class belongs to. */
  goToLink({ collection, id }: Link) {
    const Class = this.$domain.getDomain(collection)
    return this.navigate(() => (keyIsValid(id) ? Class.$get(id) : null))
  }

  goToInstance(record: object) {
    return this.navigate(() => record)
  }

  /** Only the newest request may still change the page, and only while the member waits for it. */
  private navigate(load: () => PromiseLike<object | null> | object | null) {
    this.newest += 1
    const request = this.newest
    const page = this.getPage()
    // At the start, pages outside the frame lead on by themselves.
    const isWaiting = () => !page.startsWith(`${APP_ROOT_STATE}.`) || page === this.getPage()
    return this.$q.resolve(this.open(load, () => request === this.newest && isWaiting()))
  }

  private getPage() {
    return getStateName(this.store.getState())
  }

  private async open(
    load: () => PromiseLike<object | null> | object | null,
    isWanted: () => boolean,
  ): Promise<null> {
    const found = await load()
    const record = getCollection(found) === FILE_ASSET_COLLECTION ? await this.own(found) : found
    const collection = getCollection(record)
    const target = NAVIGATION_TARGETS[collection ?? '']
    const state = typeof target?.state === 'function' ? target.state(record ?? {}) : target?.state
    if (!record || !target || !state)
      throw new Error(`Unsupported link collection: {${collection ?? null}}`)

    if (!isWanted() || !(await mayLeave()) || !isWanted()) return null
    if (target.model) await this.$model.hydrate(target.model(record))
    if (!isWanted()) return null
    const params = target.param ? { [target.param]: getId(record) } : undefined
    // What is above the page goes also where only the record changes, as from project to project.
    this.store.dispatch(stateGo(state, params, { ...AGREED, reload: state }))
    return null
  }

  /** The requirement that a file was uploaded for. */
  private async own(file: object | null) {
    const fulfillment = await this.follow(file, 'fulfillment')
    return this.follow(fulfillment, 'requirement')
  }

  private async follow(record: object | null, field: string) {
    const link = getLink(record, field)
    return isLink(link) ? this.$domain.getDomain(link.collection).$get(link.id) : null
  }
}

export const buildAppNavigatorService = injectable(
  ['$domain', '$model', '$q', '$ngRedux'],
  ($domain, $model, $q, store) => new AppNavigatorService($domain, $model, $q, store),
)
