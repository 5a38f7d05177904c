/*
 * Lets a member edit an asset in place and writes the typed address and coordinates into the
 * record's GeoJSON. Editing begins by copying the record's place into the form fields and keeping
 * it as the base for later comparison. Meanwhile an address look-up may fill in those same fields.
 * Saving waits a while for a running look-up, checks the input, merges the place with what others
 * have changed since, and then leaves the rest to the general in-place editor.
 */
import angular from 'angular'
import { buildLogger } from '~/assets/logger'
import {
  AddressLookup,
  compareCoordinates,
  convertToNumber,
  hasNoCoordinates,
  isOutOfRange,
  NAMELESS,
  OUT_OF_RANGE,
  type Place,
  type PlaceForm,
  readPlace,
  sanitizeCoordinates,
} from '~/assets/place'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { InPlaceEditor, type InPlaceEditorOptions } from '~/core-components/entry/editor'
import { AvatarColors } from '~/core-utilities/avatar-colors'
import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { buildInjector } from '~/core-utilities/injector'
import {
  createGeoJsonPoint,
  type GeoPoint,
  latLongToGeoJsonCoordinates,
} from '~/core-utilities/location/coordinates'
import type { InstanceNamed } from '~/domain/entities'
import { settleEdit } from '~/domain/settle-edit'
import type { Services } from '~/platform/services'

type Asset = InstanceNamed<'AssetDomain'>

interface AssetEditorOptions extends Omit<InPlaceEditorOptions, 'getModel' | 'update'> {
  getModel(): Asset
}

/** In ms: what was typed last still reaches the record. */
const SAVE_DELAY = 100

const LABELS = {
  address: 'assets.properties.address.label',
  position: 'assets.properties.coordinates.label',
} as const

const logger = buildLogger('services')
/**
 * Empty until injectAssetEditor has run, which therefore has to come before the first editor.
 */
const dependencies = {} as Pick<Services, '$timeout' | '$toast' | 'MapsService'>

export const injectAssetEditor = buildInjector(dependencies, ['$timeout', '$toast', 'MapsService'])

const getGeo = (asset?: Asset | null) => asset?.geo as GeoPoint | null | undefined

/** Edits an asset on its page: its fields, and where it stands. */
export class AssetEditor extends InPlaceEditor implements PlaceForm {
  static readonly sanitizeCoordinates = sanitizeCoordinates
  static readonly _convertToNumber = convertToNumber

  address = ''
  coords: readonly unknown[] = []
  /** What editing began with. */
  initCoords: readonly unknown[] = []
  fetchResult?: PlaceForm['fetchResult']
  coordsMatch = true
  gettingCoords = false

  /**
   * The record's place when it was last read by edit() or revert(). What the member changed is
   * judged against it, each part for itself.
   */
  private base: Place = readPlace()
  /** What went out without a reply. */
  private sent: Place[] = []
  /**
   * Works on this editor as its form: it writes coords, fetchResult, coordsMatch and gettingCoords
   * directly.
   */
  private readonly lookup: AddressLookup
  private readonly getAsset: () => Asset

  constructor(scope: Pick<angular.IScope, '$applyAsync'>, options: AssetEditorOptions) {
    // The model is asked for anew at each update, so a record that was replaced in the meantime is
    // the one that gets stored.
    super({ ...options, update: () => options.getModel().update() })
    this.getAsset = options.getModel
    this.lookup = new AddressLookup(this, scope, dependencies.MapsService)
  }

  override edit() {
    const geo = getGeo(this.getAsset())
    this.readPlace(geo)
    // Coordinates without this mark count as those of the address, and will follow it.
    this.coordsMatch = geo?.properties?.coordsMatch ?? true
    // A copy, so that a field writing a single entry of coords does not change what coordsBlur()
    // compares with.
    this.initCoords = [...this.coords]
    super.edit()
  }

  override revert() {
    // The record goes back first, because the fields are then filled from its restored place.
    const asset = this.getAsset()
    asset?.$revert()
    this.readPlace(getGeo(asset))
    super.revert()
  }

  coordsBlank() {
    return hasNoCoordinates(this)
  }

  coordsBlur() {
    // What editing began with counts only until an address has been found; from then on the found
    // pair is the measure.
    compareCoordinates(this, this.initCoords)
  }

  /** Takes the place of what was typed by hand, too. */
  updateCoords() {
    // Comes first: the look-up declines as long as there are coordinates that don't match the
    // address.
    this.coordsMatch = true
    this.getCoords()
  }

  getCoords() {
    this.lookup.start()
  }

  override async save() {
    // Set ahead of the waits in prepare(), so the editor counts as busy from the start of the
    // save.
    this.__working = true
    try {
      await this.prepare(this.getAsset())
    } catch (error) {
      // After a refusal super.save() is never reached, so the mark has to be taken back here.
      this.__working = false
      throw error
    }
    return super.save()
  }

  private async prepare(asset: Asset) {
    await dependencies.$timeout(SAVE_DELAY)
    // Goes on after 5000 ms at the latest, with the coordinates as they then stand.
    await unlessCancelled(this.lookup.rest())
    // Blank coordinates pass, and so does a lone ['45.5']: both give null, which means no
    // position. ['91', '10'] is refused.
    if (isOutOfRange(this.coords)) this.refuse(asset, OUT_OF_RANGE)
    // Checked by type, since 0 is a value to keep.
    if (typeof asset.avc !== 'number') asset.avc = AvatarColors.getRand()
    if (!asset.$validate() || !(asset.name || asset.identifier)) {
      logger.warn({ errors: asset.$errors }, 'The asset cannot be saved as it is')
      this.refuse(asset, NAMELESS)
    }
    // Only after the checks, so a refused save leaves the record's place as it was.
    asset.geo = await this.buildGeo(asset)
    // Noted before the record goes out. Should the reply fail to come, the next save finds this
    // place in the record and can tell it from a colleague's.
    this.sent.push(readPlace(getGeo(asset)))
  }

  private readPlace(geo?: GeoPoint | null) {
    this.base = readPlace(geo)
    // What was sent belongs to the former base, so the two are replaced together.
    this.sent = []
    this.address = this.base.address
    this.coords = this.base.position ?? []
  }

  /** What was not changed here, and what else the record's place holds, stays as it is by now. */
  private async buildGeo(asset: Asset): Promise<GeoPoint | null> {
    const geo = getGeo(asset)
    const theirs = readPlace(geo)
    // Address and position are settled apart. With "Quay 1" as base, "Quay 2" typed and "Quay 9"
    // in the record by now, the member is asked about the address alone if the position was left
    // as it was.
    const mine: Place = { address: this.address, position: sanitizeCoordinates(this.coords) }
    const changes = await settleEdit<Place>(
      { base: this.base, mine, theirs, sent: this.sent },
      {
        ask: settleConflicts,
        describe: (name, conflict) => ({ ...conflict, label: LABELS[name] }),
      },
    )
    // Others may have gone on while the member was asked.
    if (!angular.equals(readPlace(getGeo(asset)), theirs)) return this.buildGeo(asset)
    // Changes lie on top, so a part that has none keeps the record's present value.
    const { address, position } = { ...theirs, ...changes }
    // With neither part left the whole place goes, its other properties included.
    if (!address && !position) return null
    const { properties, ...point } = geo ?? createGeoJsonPoint()
    // The address is taken out of the rest, or a cleared one would come back with the other
    // properties. The mark is taken out too, and is written again only along with a position.
    const { address: _address, coordsMatch = this.coordsMatch, ...others } = properties ?? {}
    return {
      ...point,
      geometry: {
        type: 'Point',
        ...point.geometry,
        coordinates: latLongToGeoJsonCoordinates(
          position && { lat: position[0], lon: position[1] },
        ),
      },
      properties: {
        ...others,
        ...(address && { address }),
        ...(position && { coordsMatch: changes.position ? this.coordsMatch : coordsMatch }),
      },
    }
  }

  private refuse(asset: Asset, text: string): never {
    dependencies.$toast.showMessage(text, null, 'error')
    // Callers get the record's errors themselves, not an Error around them.
    throw asset.$errors
  }
}

declare module '~/platform/services' {
  interface Services {
    /** The class itself: `new AssetEditorFactory(scope, { getModel })`. */
    AssetEditorFactory: typeof AssetEditor
  }
}
