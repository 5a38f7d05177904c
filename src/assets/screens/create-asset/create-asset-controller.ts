import type angular from 'angular'
import { dequal } from 'dequal'
import { getOrganization } from '~/app/model/selectors'
import { type CoordinateTexts, lookUpAddress } from '~/assets/address-lookup'
import { NAMELESS, OUT_OF_RANGE, sanitizeCoordinates } from '~/assets/coordinate-texts'
import { createGeoJsonPoint, validateCoordinates } from '~/core-utilities/location/coordinates'
import type { InstanceNamed } from '~/domain/entities'
import type { MapsLibrary } from '~/platform/maps'
import type { Services } from '~/platform/services'

type Asset = InstanceNamed<'AssetDomain'>

export interface CreateAssetApi {
  save?(): Promise<Asset>
  reset?(): void
}

interface CreateAssetScope extends angular.IScope {
  exposeApi?: CreateAssetApi
}

/** The form for a new asset of the current organization. Its host saves it, and starts it anew. */
export class CreateAssetController {
  static readonly $inject = ['$scope', '$ngRedux', '$toast', 'AssetDomain', 'MapsService']

  model!: Asset
  address = ''
  /** As typed or looked up: the latitude and the longitude. */
  coords: readonly unknown[] = []
  fetchResult?: CoordinateTexts
  /** The coordinates are those of the address, and follow it. */
  coordsMatch = false
  gettingCoords = false

  private maps?: MapsLibrary
  /** An answer that was asked for in a former form does not count. */
  private formCount = 0

  constructor(
    private readonly $scope: CreateAssetScope,
    private readonly store: Services['$ngRedux'],
    private readonly $toast: Services['$toast'],
    private readonly AssetDomain: Services['AssetDomain'],
    MapsService: Services['MapsService'],
  ) {
    this.resetModel()
    void MapsService.mapLoaded().then((maps) => {
      this.maps = maps
    })
    $scope.$watch('exposeApi', (api) => {
      if (api && typeof api === 'object')
        Object.assign(api, { save: () => this.save(), reset: () => this.resetModel() })
    })
  }

  resetModel() {
    this.model = this.AssetDomain.$factory.create()
    Object.assign(this.model, { organization: getOrganization(this.store.getState()) })
    this.address = ''
    this.coords = []
    this.gettingCoords = false
    this.formCount++
  }

  coordsBlank() {
    return !this.coords?.[0] && !this.coords?.[1]
  }

  coordsBlur() {
    this.coordsMatch = dequal(this.coords, this.fetchResult)
  }

  /** Fills in where the address is, and leaves alone what was typed by hand. */
  async getCoords() {
    if (!this.maps || this.gettingCoords) return
    if (!this.coordsMatch && !this.coordsBlank()) return
    const { formCount } = this
    this.gettingCoords = true
    const found = await lookUpAddress(this.maps, () => this)
    this.$scope.$applyAsync(() => {
      if (this.formCount !== formCount) return
      this.gettingCoords = false
      if (!found) return
      this.coords = found
      this.fetchResult = found
      this.coordsMatch = true
    })
  }

  /** Rejects with the text that was shown when something is wrong with the form. */
  async save() {
    const { model, address, coords } = this
    if (!model.name && !model.identifier) return this.refuse(NAMELESS)
    const pair = sanitizeCoordinates(coords)
    // A decimal comma makes more than two parts of a pair.
    if (coords?.length > 2 || (pair && !validateCoordinates(pair))) return this.refuse(OUT_OF_RANGE)
    const { properties, ...point } = createGeoJsonPoint(...(pair ?? []))
    // A form that the server refused may have lost its place since.
    if (address) model.geo = { ...point, properties: { ...properties, address } }
    else model.geo = pair ? point : null
    const asset = await model.create()
    if (!asset) throw new Error('The server has not created the asset')
    this.model = asset
    return asset
  }

  private refuse(text: string): Promise<never> {
    this.$toast.showMessage(text, null, 'error')
    return Promise.reject(text)
  }
}
