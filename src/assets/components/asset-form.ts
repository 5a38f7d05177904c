/*
 * Builds the form in which an asset is created or edited, from a table of fields, a hook with the
 * checks between fields and a function that shapes the result. The record keeps one GeoJSON place,
 * while the form shows it as address, latitude and longitude: `getValue` takes the place apart and
 * `toAssetChanges` joins it again. Name and identifier are checked against each other, and so are
 * the two coordinates. A text that holds a whole coordinate pair fills both fields at once.
 */
import { type ClipboardEvent, useEffect, useState } from 'react'
import { Subject } from 'rxjs'
import type { AssetRecord } from '~/assets/asset-record'
import type { Constraints, FieldValue } from '~/core-components/entry/fields'
import { applyNumericConstraint } from '~/core-components/entry/fields/parsers'
import { buildFieldsForm, type ValuesOf } from '~/core-components/entry/form/fields-form'
import type { FormViewProps } from '~/core-components/entry/form/form-types'
import {
  createGeoJsonPoint,
  getLatLong,
  validateCoordinates,
} from '~/core-utilities/location/coordinates'
import { readCoordinates, toLatLong } from '~/core-utilities/location/typed-coordinates'

/**
 * Used twice, by the field itself and by the check for half a position, so both apply the same
 * range.
 */
const LATITUDE = { nullable: true, isDecimal: true, axis: 'latitude', min: -90, max: 90 } as const
const LONGITUDE = {
  nullable: true,
  isDecimal: true,
  axis: 'longitude',
  min: -180,
  max: 180,
} as const
/** One of the two without the other is another place. */
const POSITION = 'assets.properties.coordinates.label'

type Model = AssetRecord | null | undefined

const FIELDS = {
  name: { label: 'assets.properties.name.label', constraints: { nullable: false } },
  identifier: { label: 'assets.properties.identifier.label', constraints: { nullable: false } },
  address: {
    label: 'assets.properties.address.label',
    constraints: { nullable: true },
    // Name and identifier need no such reader, as the record has them under the same keys.
    // `toAssetChanges` calls these readers again for the parts that were not changed.
    getValue: (asset: Model) => asset?.geo?.properties?.address,
  },
  latitude: {
    label: 'assets.properties.latitude.label',
    placeholder: 'assets.properties.latitude.placeholder',
    type: 'number',
    constraints: LATITUDE,
    partOf: POSITION,
    getValue: (asset: Model) => getLatLong(asset?.geo)?.lat,
  },
  longitude: {
    label: 'assets.properties.longitude.label',
    placeholder: 'assets.properties.longitude.placeholder',
    type: 'number',
    constraints: LONGITUDE,
    partOf: POSITION,
    getValue: (asset: Model) => getLatLong(asset?.geo)?.lon,
  },
} as const

type Values = ValuesOf<typeof FIELDS>
type Change = { next: FieldValue }

const BOTH_BLANK = { code: 'assets.validation.idname.blank.message' }
const HALF_A_PLACE = { code: 'assets.validation.coords.match.message' }

/** One of the name and the code is enough. */
const checkText =
  (other: FieldValue) =>
  ({ next }: Change) =>
    next || other ? null : { value: next, error: BOTH_BLANK }

const checkCoordinate =
  (constraints: Constraints, other: FieldValue) =>
  ({ next }: Change) => {
    // The position is whole when both values are numbers and equally fine when neither is: 10
    // beside 20 passes, 10 beside null is half a place. NaN is a number to `typeof`, so it needs
    // its own test and gets no message from here.
    const isNumber = typeof next === 'number'
    if (isNumber === (typeof other === 'number') || Number.isNaN(next)) return null
    return {
      value: isNumber ? applyNumericConstraint(next, constraints) : next,
      error: HALF_A_PLACE,
    }
  }

/**
 * A pair goes into both fields: one half of it beside the former other half is a third place. Tells whether
 * the text was one.
 */
const takePair =
  ({ latitude, longitude }: FormViewProps<Values>['onChange']) =>
  (text: string) => {
    // Text with a single coordinate leaves `other` unset, so there is no pair, the result is false
    // and neither field is touched.
    const [one, other] = readCoordinates(text)
    const pair = one && other && toLatLong(one, other)
    if (!validateCoordinates(pair)) return false
    // The pair is latitude first, unlike the stored GeoJSON. Both setters run only after the pair
    // as a whole was found valid.
    latitude({ target: { value: pair[0], isValid: true } })
    longitude({ target: { value: pair[1], isValid: true } })
    return true
  }

/** A typed pair is whole only once its field is left, and the Enter key saves without that. */
const leaveField = () =>
  void document.activeElement?.dispatchEvent(new FocusEvent('focusout', { bubbles: true }))

function useAssetChecks(
  { name, identifier, latitude, longitude }: Record<keyof Values, unknown>,
  onChange: FormViewProps<Values>['onChange'],
) {
  // The lazy initial state keeps one Subject for the life of the form; a new one at each render
  // would run the effect below each time and drop the fields' subscriptions.
  const [triggerValidate$] = useState(() => new Subject<unknown>())
  // Each of the two is right or wrong by what the other one holds.
  useEffect(
    () => triggerValidate$.next([latitude, longitude]),
    [triggerValidate$, latitude, longitude],
  )
  // Made anew at each render, as are the checks below, so that each check compares with the value
  // the other field holds now.
  const onLeave = takePair(onChange)
  const onPaste = (event: ClipboardEvent) => {
    // Only a whole pair replaces the browser's own paste; any other text goes into the field as
    // usual.
    if (onLeave(event.clipboardData.getData('text'))) event.preventDefault()
  }
  return {
    name: {
      onValidate: checkText(identifier as FieldValue),
      lack: name || identifier ? null : BOTH_BLANK,
    },
    identifier: { onValidate: checkText(name as FieldValue), isRequired: false, lack: null },
    latitude: {
      onValidate: checkCoordinate(LATITUDE, longitude as FieldValue),
      triggerValidate$,
      onPaste,
      onLeave,
    },
    longitude: {
      onValidate: checkCoordinate(LONGITUDE, latitude as FieldValue),
      triggerValidate$,
      onPaste,
      onLeave,
    },
  }
}

/** Puts the address and the coordinates together to the place that the record keeps. */
function toAssetChanges(changes: Partial<Values>, asset: Model) {
  const { address, latitude, longitude, ...texts } = changes
  // Looks for the key, not the value, so an emptied field counts as a change. A change of the name
  // alone leaves `geo` out of the result and the stored place as it is.
  if (!['address', 'latitude', 'longitude'].some((name) => name in changes)) return texts
  // The changes are spread last and win over the stored parts, even when they are null. Emptying
  // the latitude of a place at 10, 20 gives null beside 20, and the address stays.
  const place = {
    address: FIELDS.address.getValue(asset),
    latitude: FIELDS.latitude.getValue(asset),
    longitude: FIELDS.longitude.getValue(asset),
    ...changes,
  }
  // With one coordinate missing the point has null coordinates, but it can still carry the
  // address.
  const geo = createGeoJsonPoint(place.latitude, place.longitude)
  if (place.address) geo.properties.address = place.address
  // An address or a whole position is enough to keep the place; with neither, null is saved in its
  // stead.
  return { ...texts, geo: place.address || geo.geometry.coordinates ? geo : null }
}

/**
 * `beforeSave` makes the focused field read its text first, so a pair typed just before Enter is
 * split before the changes are put together.
 */
export const AssetForm = Object.assign(
  buildFieldsForm<AssetRecord, typeof FIELDS, ReturnType<typeof toAssetChanges>>(FIELDS, {
    useChecks: useAssetChecks,
    beforeSave: leaveField,
    serializeModel: toAssetChanges,
  }),
  { displayName: 'AssetForm' },
)
