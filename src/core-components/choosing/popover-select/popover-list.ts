import type { PopoverContent } from './popover-options'
import type { SelectOption } from './select-option'

/**
 * A text as a literal of the template language, in signs that neither markup nor expressions read as
 * their own: what users named things shows as they typed it.
 */
const quote = (text: unknown) => {
  const toCode = (sign: string) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`
  return `'${String(text ?? '').replace(/[^\w .-]/g, toCode)}'`
}

const attributes = (values: Record<string, string | false>) =>
  Object.entries(values)
    .map(([name, value]) => value !== false && ` ${name}="${value}"`)
    .filter(Boolean)
    .join('')

export function generateOption(option: SelectOption, allowMultiple: unknown) {
  const { selectValue, viewValue, label, disabled, className } = option
  const isChosen = `selection === ${quote(String(viewValue))}`
  const row = attributes({
    'ng-class': className ? quote(className) : false,
    'ng-click': !disabled && `select(${quote(String(selectValue))})`,
    disabled: disabled && 'disabled',
    role: allowMultiple ? 'menuitem' : 'menuitemradio',
    'ng-attr-aria-checked': !allowMultiple && `{{${isChosen}}}`,
  })
  const mark = `<i class="icon ion-arrow-left-b options-check" ng-show="${isChosen}"></i>`
  return `<button type="button" class="item item-icon-right"${row}><span ng-bind="${quote(label)}"></span>${allowMultiple ? '' : mark}</button>`
}

export const generateGroupTemplate = ({ label, content }: { label: string; content: string }) =>
  `<div class="item item-divider" ng-bind="${quote(label)}"></div>${content}`

/**
 * Builds the list in a popover, bound to `select` and `selection` of the popover's scope. Equal
 * options give equal markup. Groups stand in the order in which they first appear, numbers first.
 */
export function generatePopoverTemplate(
  { nullable, multiple, items, getNullOption }: PopoverContent,
  nullLabel?: unknown,
) {
  const groups: Record<string, string> = Object.create(null)
  let rows = nullable ? generateOption(getNullOption(nullLabel as string), false) : ''
  for (const option of items) {
    const row = generateOption(option, multiple)
    if (option.group) groups[option.group] = (groups[option.group] ?? '') + row
    else rows += row
  }
  for (const [label, content] of Object.entries(groups))
    rows += generateGroupTemplate({ label, content })
  return `<div class="small-radius"><div class="list" role="menu">${rows}</div></div>`
}
