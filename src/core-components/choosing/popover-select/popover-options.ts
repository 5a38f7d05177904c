import { SelectOption } from './select-option'

type OptionMap<Value> = Readonly<Record<string, SelectOption<Value>>>

/** What a popover lists. */
export interface PopoverContent {
  /** The list begins with a choice of nothing. */
  nullable: unknown
  /** The rows carry no check mark. */
  multiple: unknown
  items: readonly SelectOption[]
  getNullOption(nullLabel?: string | null): SelectOption
}

/** The options of a select, and how its values and they find each other. */
export interface PopoverOptions<Value = unknown> extends PopoverContent {
  items: readonly SelectOption<Value>[]
  selectValueMap: OptionMap<Value>
  trackBy(value: Value | null | undefined): string | null | undefined
  getOptionFromViewValue(value: Value | null | undefined): SelectOption<Value> | undefined
  getViewValueFromOption(option: SelectOption<Value>): Value
}

/** Values that are their own keys. */
export const trackBy = (value: unknown) => value as string | null | undefined

export const getViewValueFromOption = <Value>({ viewValue }: SelectOption<Value>) => viewValue

export const getNullOption = (nullLabel: string | null = null) =>
  new SelectOption(null, null, nullLabel, null, false, 'popover-select-null')

export const findOption = <Value>(
  { selectValueMap, trackBy }: Pick<PopoverOptions<Value>, 'selectValueMap' | 'trackBy'>,
  value: Value | null | undefined,
) => {
  const key = String(trackBy(value))
  return Object.hasOwn(selectValueMap, key) ? selectValueMap[key] : undefined
}

export function buildDefaultOptions<Value>(
  items: readonly SelectOption<Value>[],
  selectValueMap: OptionMap<Value>,
  getKey: PopoverOptions<Value>['trackBy'] = trackBy,
): PopoverOptions<Value> {
  return {
    nullable: false,
    multiple: false,
    items,
    selectValueMap,
    trackBy: getKey,
    getOptionFromViewValue: (value) => findOption({ selectValueMap, trackBy: getKey }, value),
    getViewValueFromOption:
      getKey === trackBy ? getViewValueFromOption : ({ viewValue }) => ({ ...viewValue }),
    getNullOption,
  }
}
