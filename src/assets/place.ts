import type angular from 'angular'
import { dequal } from 'dequal'
import { buildLogger } from '~/assets/logger'
import {
  type GeoPoint,
  getLatLong,
  validateCoordinates,
} from '~/core-utilities/location/coordinates'
import type { Coordinate } from '~/core-utilities/location/degrees'
import { readCoordinates, toLatLong } from '~/core-utilities/location/typed-coordinates'
import type { MapsLibrary } from '~/platform/maps'
import type { Services } from '~/platform/services'

/** The latitude and the longitude as texts, as the fields of a form hold them. */
type CoordinateTexts = [latitude: string, longitude: string]

const logger = buildLogger('services')

const DECIMALS = 6
/** In ms. A save waits no longer for coordinates that are being looked up. */
const PATIENCE = 5000

/** None where there is nothing. */
function readEntry(value: unknown): readonly Coordinate[] {
  if (typeof value === 'number') return [{ degrees: value }]
  return typeof value === 'string' ? readCoordinates(value) : []
}

/** Null where there is nothing. */
export function convertToNumber(value: unknown) {
  const [one, other] = readEntry(value)
  return other ? Number.NaN : (one?.degrees ?? null)
}

/**
 * Latitude and longitude as numbers, also where one text holds both; null unless both are given. What can't
 * be read is "not a number", and so are more than two, such as by decimal commas.
 */
export function sanitizeCoordinates(pair?: readonly unknown[] | null): [number, number] | null {
  const [one, other, ...others] = (pair ?? []).flatMap(readEntry)
  const isWrong = others.length > 0 || Number.isNaN(one?.degrees)
  if (isWrong) return [Number.NaN, Number.NaN]
  return one && other ? toLatLong(one, other) : null
}

export const OUT_OF_RANGE =
  'Latitude must be between -90 and +90. Longitude must be between -180 and 180. Otherwise leave blank.'
export const NAMELESS = 'New assets must have a name or ID!'

/** Whether coordinates that were typed are no place on earth. */
export function isOutOfRange(coords?: readonly unknown[]) {
  const pair = sanitizeCoordinates(coords)
  return pair !== null && !validateCoordinates(pair)
}

/** Where an asset is, in parts that several members may change at once. */
export interface Place {
  address: string
  position: readonly [latitude: number, longitude: number] | null
}

export function readPlace(geo?: GeoPoint | null): Place {
  const position = getLatLong(geo)
  return {
    address: geo?.properties?.address || '',
    position: position && [position.lat, position.lon],
  }
}

/** Where an address is; null where the maps service knows no such place. */
const findAddress = ({ Geocoder }: MapsLibrary, address: string) =>
  new Promise<CoordinateTexts | null>((resolve) => {
    const answer = new Geocoder().geocode({ address }, (results, status) => {
      const location = status === 'OK' && results?.[0]?.geometry?.location
      resolve(
        location ? [location.lat().toFixed(DECIMALS), location.lng().toFixed(DECIMALS)] : null,
      )
    })
    // Beside its callback the service may answer by a promise, which a miss then breaks.
    Promise.resolve(answer).catch(() => resolve(null))
  })

/** A place as it is typed. */
export interface PlaceForm {
  address: string
  /** As read, typed or looked up: the latitude and the longitude. */
  coords: readonly unknown[]
  /** What was last found for an address. */
  fetchResult?: CoordinateTexts
  /** The coordinates are those of the address, and follow it. */
  coordsMatch: boolean
  gettingCoords: boolean
}

export const hasNoCoordinates = ({ coords }: PlaceForm) => !coords?.[0] && !coords?.[1]

/** The coordinates were left: are they still those that were found, or read? */
export function compareCoordinates(form: PlaceForm, read?: readonly unknown[]) {
  form.coordsMatch = dequal(form.coords, form.fetchResult ?? read)
}

/** Fills in where the address of a form is, and leaves alone what was typed by hand. */
export class AddressLookup {
  private maps?: MapsLibrary
  /** The look-up that counts, as long as there is one. */
  private latest?: { filled?: Promise<void> }

  constructor(
    private readonly form: PlaceForm,
    private readonly scope: Pick<angular.IScope, '$applyAsync'>,
    MapsService: Services['MapsService'],
  ) {
    logger.debug('Geocoder Map Loading')
    MapsService.mapLoaded().then(
      (maps) => {
        logger.debug('Geocoder Map Loaded')
        this.maps = maps
      },
      (err) => logger.error({ err }, 'Geocoder Failed'),
    )
  }

  start() {
    const { form, maps } = this
    if (!maps || form.gettingCoords || (!form.coordsMatch && !hasNoCoordinates(form))) return
    logger.debug('Geocoder called getCoords')
    form.gettingCoords = true
    const lookup: typeof this.latest = {}
    this.latest = lookup
    lookup.filled = this.fill(maps, () => this.latest === lookup)
  }

  /** Settled when nothing is being looked up any more, or takes too long. */
  rest() {
    const late = new Promise<void>((resolve) => setTimeout(resolve, PATIENCE))
    return this.form.gettingCoords ? Promise.race([this.latest?.filled, late]) : undefined
  }

  /** The form starts anew: what is on its way was for the former one. */
  forget() {
    this.latest = undefined
    this.form.gettingCoords = false
  }

  private async fill(maps: MapsLibrary, counts: () => boolean) {
    const { form, scope } = this
    const found = await this.find(maps)
    await new Promise<void>((resolve) => {
      scope.$applyAsync(() => {
        resolve()
        if (!counts()) return
        form.gettingCoords = false
        if (found) Object.assign(form, { coords: found, fetchResult: found, coordsMatch: true })
      })
    })
  }

  /**
   * An answer counts only while the form still holds the address that it is for and the coordinates
   * that stood there before; another address is looked up again.
   */
  private async find(maps: MapsLibrary): Promise<CoordinateTexts | null> {
    const { address, coords } = this.form
    if (!address) return null
    const found = await findAddress(maps, address)
    if (this.form.coords !== coords) return null
    return this.form.address === address ? found : this.find(maps)
  }
}
