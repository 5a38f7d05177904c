import type angular from 'angular'
import { dequal } from 'dequal'
import { type CoordinateTexts, lookUpAddress } from '~/assets/address-lookup'
import {
  convertToNumber,
  NAMELESS,
  OUT_OF_RANGE,
  sanitizeCoordinates,
} from '~/assets/coordinate-texts'
import { buildLogger } from '~/assets/logger'
import { InPlaceEditor, type InPlaceEditorOptions } from '~/core-components/entry/editor'
import { AvatarColors } from '~/core-utilities/avatar-colors'
import { buildInjector } from '~/core-utilities/injector'
import {
  createGeoJsonPoint,
  type GeoPoint,
  getLatLong,
  latLongToGeoJsonCoordinates,
  validateCoordinates,
} from '~/core-utilities/location/coordinates'
import type { InstanceNamed } from '~/domain/entities'
import type { MapsLibrary } from '~/platform/maps'
import type { Services } from '~/platform/services'

type Asset = InstanceNamed<'AssetDomain'>

interface AssetEditorOptions extends Omit<InPlaceEditorOptions, 'getModel' | 'update'> {
  getModel(): Asset
}

/** In ms: what was typed last still reaches the record. */
const SAVE_DELAY = 100

const logger = buildLogger('services')
const dependencies = {} as Pick<Services, '$timeout' | '$toast' | 'MapsService'>

export const injectAssetEditor = buildInjector(dependencies, ['$timeout', '$toast', 'MapsService'])

const readPlace = (asset?: Asset | null) => asset?.geo as GeoPoint | null | undefined

const readCoords = (place?: GeoPoint | null) => {
  const position = getLatLong(place)
  return position ? [position.lat, position.lon] : []
}

/** Edits an asset on its page: its fields, and where it stands. */
export class AssetEditor extends InPlaceEditor {
  static readonly sanitizeCoordinates = sanitizeCoordinates
  static readonly _convertToNumber = convertToNumber

  address = ''
  /** As read, typed or looked up: the latitude and the longitude. */
  coords: readonly unknown[] = []
  /** What editing began with. */
  initCoords: readonly unknown[] = []
  fetchResult?: CoordinateTexts
  /** The coordinates are those of the address, and follow it. */
  coordsMatch = true
  gettingCoords = false

  private maps?: MapsLibrary
  private readonly getAsset: () => Asset

  constructor(
    private readonly scope: Pick<angular.IScope, '$applyAsync'>,
    options: AssetEditorOptions,
  ) {
    super({ ...options, update: () => options.getModel().update() })
    this.getAsset = options.getModel
    logger.debug('Geocoder Map Loading')
    dependencies.MapsService.mapLoaded().then(
      (maps) => {
        logger.debug('Geocoder Map Loaded')
        this.maps = maps
      },
      (err) => logger.error({ err }, 'Geocoder Failed'),
    )
  }

  override edit() {
    const place = readPlace(this.getAsset())
    this.readPlace(place)
    this.coordsMatch = place?.properties?.coordsMatch ?? true
    this.initCoords = [...this.coords]
    super.edit()
  }

  override revert() {
    const asset = this.getAsset()
    asset?.$revert()
    this.readPlace(readPlace(asset))
    super.revert()
  }

  coordsBlank() {
    return !this.coords?.[0] && !this.coords?.[1]
  }

  coordsBlur() {
    this.coordsMatch = dequal(this.coords, this.fetchResult ?? this.initCoords)
  }

  /** Takes the place of what was typed by hand, too. */
  updateCoords() {
    this.coordsMatch = true
    return this.getCoords()
  }

  /** Fills in where the address is, and leaves alone what was typed by hand. */
  async getCoords() {
    if (!this.maps || this.gettingCoords) return
    if (!this.coordsMatch && !this.coordsBlank()) return
    logger.debug('Geocoder called getCoords')
    this.gettingCoords = true
    const found = await lookUpAddress(this.maps, () => this)
    this.scope.$applyAsync(() => {
      this.gettingCoords = false
      if (!found) return
      this.coords = found
      this.fetchResult = found
      this.coordsMatch = true
    })
  }

  override async save() {
    this.__working = true
    await dependencies.$timeout(SAVE_DELAY)
    const asset = this.getAsset()
    const pair = sanitizeCoordinates(this.coords)
    // A decimal comma makes more than two parts of a pair.
    if (this.coords?.length > 2 || (pair && !validateCoordinates(pair)))
      return this.refuse(asset, OUT_OF_RANGE)
    if (typeof asset.avc !== 'number') asset.avc = AvatarColors.getRand()
    if (!asset.$validate() || !(asset.name || asset.identifier)) {
      logger.warn({ errors: asset.$errors }, 'The asset cannot be saved as it is')
      return this.refuse(asset, NAMELESS)
    }
    asset.geo = this.address || pair ? this.buildPlace(readPlace(asset), pair) : null
    return super.save()
  }

  private readPlace(place?: GeoPoint | null) {
    this.address = place?.properties?.address || ''
    this.coords = readCoords(place)
  }

  /** What else the record's place holds stays. */
  private buildPlace(place: GeoPoint | null | undefined, pair: [number, number] | null): GeoPoint {
    const { properties, ...point } = place ?? createGeoJsonPoint()
    const { address: _address, coordsMatch: _coordsMatch, ...others } = properties ?? {}
    return {
      ...point,
      geometry: {
        type: 'Point',
        ...point.geometry,
        coordinates: latLongToGeoJsonCoordinates(pair && { lat: pair[0], lon: pair[1] }),
      },
      properties: {
        ...others,
        ...(this.address && { address: this.address }),
        ...(pair && { coordsMatch: this.coordsMatch }),
      },
    }
  }

  private refuse(asset: Asset, text: string): Promise<never> {
    dependencies.$toast.showMessage(text, null, 'error')
    this.__working = false
    return Promise.reject(asset.$errors)
  }
}

declare module '~/platform/services' {
  interface Services {
    /** The class itself: `new AssetEditorFactory(scope, { getModel })`. */
    AssetEditorFactory: typeof AssetEditor
  }
}
