export { buildDefaultOptions, type PopoverContent, type PopoverOptions } from './popover-options'
export { PopoverSelectComponent, type PopoverSelectProps } from './popover-select'
export { SelectOption } from './select-option'
