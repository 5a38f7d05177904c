import type angular from 'angular'
import { type MouseEvent, useEffect, useRef } from 'react'
import { useLatest } from '~/core-components/helpers'
import type { Popover } from '~/core-components/overlays/kit-bindings/kit-popovers'
import type { Services } from '~/platform/services'
import {
  buildDefaultOptions,
  findOption,
  getNullOption,
  getViewValueFromOption,
  type PopoverContent,
  type PopoverOptions,
  trackBy,
} from './popover-options'
import { type NullLabel, type PopoverSelectLook, PopoverSelectView } from './popover-select-view'

declare module '~/platform/services' {
  interface Services {
    /** Builds the list in a popover: equal options give equal markup. */
    popoverSelectTemplateService: {
      generatePopoverTemplate(options: PopoverContent, nullLabel?: unknown): string
    }
  }
}

export interface PopoverSelectProps<Value> extends PopoverSelectLook {
  model?: Value | null
  options: PopoverOptions<Value>
  onSelect(value: Value | null): void
  nullLabel?: NullLabel
}

const NOTHING: NullLabel = { code: 'default.select.null.label' }

interface List {
  popover: Popover
  scope: angular.IScope & { selection?: unknown; select?(key: string): void }
  markup: string
}

const remove = ({ popover, scope }: List) => {
  popover.remove()
  scope.$destroy()
}

const getSelected = <Value,>({ options, model }: Partial<PopoverSelectProps<Value>>) =>
  options && findOption(options, model)

/** A compact field whose options open in a popover. It shows what its owner says, also after a choice. */
export function PopoverSelectComponent<Value>(props: PopoverSelectProps<Value>) {
  const { model, options, onSelect, nullLabel = NOTHING, ...look } = props
  const selected = getSelected(props)
  const latest = useLatest(props)
  const list = useRef<List>(undefined)
  useEffect(() => () => void (list.current && remove(list.current)), [])

  const choose = (key: string) => {
    const { options, onSelect } = latest.current
    const option = options.selectValueMap[key]
    const opened = list.current
    list.current = undefined
    opened?.popover.hide().then(() => remove(opened))
    // An option that went while the list was open chooses nothing.
    if (option || options.nullable) onSelect(option?.viewValue ?? null)
  }

  const open = (event: MouseEvent) => {
    event.stopPropagation()
    if (look.disabled || look.readOnly || look.isSaving) return
    const { $rootScope, $popover, popoverSelectTemplateService } =
      PopoverSelectComponent.dependencies
    const markup = popoverSelectTemplateService.generatePopoverTemplate(options, nullLabel)
    if (list.current?.markup !== markup) {
      if (list.current) remove(list.current)
      const scope = Object.assign($rootScope.$new(), { select: choose })
      list.current = { markup, scope, popover: $popover.fromTemplate(markup, { scope }) }
    }
    list.current.scope.selection = selected?.viewValue ?? null
    list.current.popover.show(event.nativeEvent)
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

PopoverSelectComponent.$inject = ['$rootScope', '$popover', 'popoverSelectTemplateService'] as const
PopoverSelectComponent.dependencies = {} as Pick<
  Services,
  (typeof PopoverSelectComponent.$inject)[number]
>
PopoverSelectComponent.getSelected = getSelected
PopoverSelectComponent.trackBy = trackBy
PopoverSelectComponent.getViewValueFromOption = getViewValueFromOption
PopoverSelectComponent.getNullOption = getNullOption
PopoverSelectComponent.buildDefaultOptions = buildDefaultOptions
