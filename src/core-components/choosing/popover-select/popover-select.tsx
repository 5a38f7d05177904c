/*
 * Joins the field's view to a popover that is built at the first opening. A click notes the
 * present model and shows the list; a choice comes back as a key, is looked up in the options of
 * that moment and goes to `onSelect`. The component never stores the choice, so the field changes
 * only when the owner passes another `model`.
 */
import { type MouseEvent, useEffect, useRef } from 'react'
import { useLatest } from '~/core-components/helpers'
import { OptionPopover, POPOVER_SERVICES, type PopoverServices } from './option-popover'
import {
  buildDefaultOptions,
  findOption,
  getNullOption,
  getViewValueFromOption,
  type PopoverOptions,
  trackBy,
} from './popover-options'
import { type NullLabel, type PopoverSelectLook, PopoverSelectView } from './popover-select-view'

export interface PopoverSelectProps<Value> extends PopoverSelectLook {
  model?: Value | null
  options: PopoverOptions<Value>
  /** Also gets what was chosen when the list opened: that may have changed since. */
  onSelect(value: Value | null, former?: Value | null): void
  nullLabel?: NullLabel
}

const NOTHING: NullLabel = { code: 'default.select.null.label' }

const getSelected = <Value,>({ options, model }: Partial<PopoverSelectProps<Value>>) =>
  options && findOption(options, model)

/** A compact field whose options open in a popover. It shows what its owner says, also after a choice. */
export function PopoverSelectComponent<Value>(props: PopoverSelectProps<Value>) {
  const { model, options, onSelect, nullLabel = NOTHING, ...look } = props
  const selected = getSelected(props)
  // The popover keeps the `choose` of the render that built it, so `choose` has to read options
  // and callback from here, or it would work with outdated ones.
  const latest = useLatest(props)
  const popover = useRef<OptionPopover>(undefined)
  const former = useRef(model)
  // The popover is not part of the React tree, so unmounting has to remove it.
  useEffect(() => () => popover.current?.remove(), [])

  // With options that are not nullable, an unknown key is dropped. With nullable ones it gives
  // null.
  const choose = (key: string) => {
    const { options, onSelect } = latest.current
    const option = options.selectValueMap[key]
    // An option that went while the list was open chooses nothing.
    if (option || options.nullable) onSelect(option?.viewValue ?? null, former.current)
  }

  const open = (event: MouseEvent) => {
    // This comes before the check, so that a click on a field that is off does not reach the row
    // either.
    event.stopPropagation()
    if (look.disabled || look.readOnly || look.isSaving) return
    former.current = model
    popover.current ??= new OptionPopover(PopoverSelectComponent.dependencies, choose)
    popover.current.show(event.nativeEvent, selected?.viewValue ?? null, options, nullLabel)
  }

  return (
    <PopoverSelectView
      {...look}
      text={selected?.label}
      icon={selected?.icon}
      title={selected?.label}
      nullLabel={nullLabel}
      onClick={open}
    />
  )
}

PopoverSelectComponent.$inject = POPOVER_SERVICES
// The popover receives these when it is constructed, so they have to be filled in before the first
// opening.
PopoverSelectComponent.dependencies = {} as PopoverServices
PopoverSelectComponent.getSelected = getSelected
PopoverSelectComponent.trackBy = trackBy
PopoverSelectComponent.getViewValueFromOption = getViewValueFromOption
PopoverSelectComponent.getNullOption = getNullOption
PopoverSelectComponent.buildDefaultOptions = buildDefaultOptions
