/*
 * Holds what is typed for a new asset and turns it into a saved record. Address and coordinates
 * are kept beside the model, where the address lookup reads and fills them, and `send` joins them
 * into the model's `geo` just before the asset is created. A save first checks the input, then
 * waits for a lookup under way, then reads the fields again. The host of the form works through
 * the object that it binds as `exposeApi`, which the controller fills with functions.
 */
import type angular from 'angular'
import { getOrganization } from '~/app/model/selectors'
import {
  AddressLookup,
  compareCoordinates,
  hasNoCoordinates,
  isOutOfRange,
  NAMELESS,
  OUT_OF_RANGE,
  type PlaceForm,
  sanitizeCoordinates,
} from '~/assets/place'
import { lockFields } from '~/core-components/entry/form/lock-fields'
import { buildFieldMarks } from '~/core-components/entry/form/mark-fields'
import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { createGeoJsonPoint } from '~/core-utilities/location/coordinates'
import type { InstanceNamed } from '~/domain/entities'
import type { Services } from '~/platform/services'

type Asset = InstanceNamed<'AssetDomain'>

/**
 * The members are optional because the host hands over an empty object, which the form fills
 * later. Until then a call needs `?.`.
 */
export interface CreateAssetApi {
  save?(): Promise<Asset>
  reset?(): void
  /** Something was entered that is not saved. */
  isBegun?(): boolean
  getModel?(): Asset
}

interface CreateAssetScope extends angular.IScope {
  exposeApi?: CreateAssetApi
}

/** The form for a new asset of the current organization. Its host saves it, and starts it anew. */
export class CreateAssetController implements PlaceForm {
  static readonly $inject = [
    '$scope',
    '$element',
    '$ngRedux',
    '$toast',
    '$translate',
    'AssetDomain',
    'MapsService',
  ]

  model!: Asset
  address = ''
  /**
   * Two entries, latitude first, or one text that holds both, such as '45.5 N 73.6 W'.
   */
  coords: readonly unknown[] = []
  fetchResult?: PlaceForm['fetchResult']
  coordsMatch = false
  gettingCoords = false
  private readonly lookup: AddressLookup
  private readonly markFields

  constructor(
    $scope: CreateAssetScope,
    private readonly $element: JQLite,
    private readonly store: Services['$ngRedux'],
    private readonly $toast: Services['$toast'],
    $translate: Services['$translate'],
    private readonly AssetDomain: Services['AssetDomain'],
    MapsService: Services['MapsService'],
  ) {
    this.lookup = new AddressLookup(this, $scope, MapsService)
    this.markFields = buildFieldMarks($translate, $element)
    // Has to come after the lookup is built, since it calls `forget` on it.
    this.resetModel()
    // The watch compares by reference: filling the object doesn't trigger it again, while a host
    // that binds another object gets the functions on that one too.
    $scope.$watch('exposeApi', (api) => {
      if (api && typeof api === 'object')
        Object.assign(api, {
          // These are closures over the controller, so `getModel` gives the current model even
          // after a reset or a save has replaced it.
          save: () => this.save(),
          reset: () => this.resetModel(),
          isBegun: () => this.isBegun(),
          getModel: () => this.model,
        })
    })
  }

  resetModel() {
    this.model = this.AssetDomain.$factory.create()
    Object.assign(this.model, { organization: getOrganization(this.store.getState()) })
    this.address = ''
    this.coords = []
    // Without this, a late answer for the former form could fill in the coordinates of the new
    // one.
    this.lookup.forget()
  }

  private isBegun() {
    const { model, address, coords } = this
    // The organization doesn't count, as each new model gets it without the member entering
    // anything.
    return Boolean(model.name || model.identifier || address || coords.length)
  }

  coordsBlank() {
    return hasNoCoordinates(this)
  }

  coordsBlur() {
    compareCoordinates(this)
  }

  getCoords() {
    this.lookup.start()
  }

  /** Rejects with the text that was shown when something is wrong with the form. */
  save() {
    const saving = this.send()
    const form = this.$element[0] as HTMLElement
    // A dialog does so by itself.
    if (!form.closest('form-dialog')) lockFields([form], saving)
    return saving
  }

  private async send() {
    const { model } = this
    if (!model.name && !model.identifier) return this.refuse('name', NAMELESS)
    // At once: later its member may have left the form.
    if (isOutOfRange(this.coords)) return this.refuse('coords', OUT_OF_RANGE)
    await unlessCancelled(this.lookup.rest())
    // Read only after the wait, because the lookup may have filled in the coordinates meanwhile.
    const { address, coords } = this
    const pair = sanitizeCoordinates(coords)
    // Without a full pair the point has null coordinates. 'Quay 1' alone is thus saved as such a
    // point with the address in its properties, while '45.5' alone, with no address, leaves `geo`
    // null.
    const { properties, ...point } = createGeoJsonPoint(...(pair ?? []))
    // A form that the server refused may have lost its place since.
    if (address) model.geo = { ...point, properties: { ...properties, address } }
    else model.geo = pair ? point : null
    const asset = await model.create()
    // An empty answer becomes a rejection, so that the host doesn't go on as if there were an
    // asset.
    if (!asset) throw new Error('The server has not created the asset')
    this.model = asset
    return asset
  }

  /**
   * Marks the field, shows the text and rejects with that same text. `send` returns this promise,
   * so nothing after the check runs.
   */
  private refuse(field: string, text: string): Promise<never> {
    this.markFields([{ field, code: text }])
    this.$toast.showMessage(text, null, 'error')
    return Promise.reject(text)
  }
}
