/*
 * Holds the steps of a sweep, which clears finished work out of a pin list. The start marks
 * finished pins as being deleted, success removes them, and failure takes the marks back. Success
 * checks completeness afresh instead of reading the marks.
 */
import type { PinRecord } from '~/priorities/pin-record'
import { changeItems, listItems } from '~/state/lists/item-maps'
import type { ItemMap, ListItem } from '~/state/lists/list-state'
import type { PinListState } from './selectors'

type Pins = ItemMap<PinRecord>

/**
 * A pin without a target or status is not complete and survives a sweep.
 */
const isComplete = ({ target }: PinRecord) => {
  const status: string | undefined = target?.status
  return status === 'approved' || status === 'complete'
}

/**
 * An unchanged map gives back the same slice, so selectors and components see no change.
 */
export const withList = (slice: PinListState, list: Pins) =>
  list === slice.list ? slice : { ...slice, list }

const withoutFlag = (pin: ListItem<PinRecord>) => {
  const { isDeleting: _dropped, ...rest } = pin
  return rest as ListItem<PinRecord>
}

/** Marks what is about to go, or takes the marks back. */
export const flagPins = (pins: Pins, flagDeleting: boolean): Pins =>
  changeItems(pins, (pin) => {
    if (!flagDeleting) return pin.isDeleting ? withoutFlag(pin) : pin
    // Unfinished pins get an explicit false, even where the flag was missing before.
    const isDeleting = isComplete(pin)
    return pin.isDeleting === isDeleting ? pin : { ...pin, isDeleting }
  })

export const removeCompletePins = (pins: Pins): Pins =>
  listItems(pins).some(isComplete)
    ? Object.fromEntries(Object.entries(pins).filter(([, pin]) => !isComplete(pin)))
    : pins

export const sweepListReducer = (slice: PinListState, flagDeleting: boolean) =>
  withList(slice, flagPins(slice.list, flagDeleting))

export const sweepListSuccessReducer = (slice: PinListState) =>
  withList(slice, removeCompletePins(slice.list))
