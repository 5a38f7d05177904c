/*
 * Turns the text of an `options` attribute into functions that list a select's options and find
 * the one for a value. The text is split into clauses once, and each clause is compiled into a
 * getter that reads the scope plus the current item's locals. `getOptions` then evaluates them
 * afresh on every call, so its result is a snapshot: callers watch `getWatchables` and ask again
 * when it changes.
 */
import angular from 'angular'
import { injectable } from '~/platform/services'
import type { PopoverContent } from './popover-options'
import { SelectOption } from './select-option'

/**
 * The clauses must come in this order, and the `s` flag lets them run over several lines. Each
 * part matches as little as it can, so it ends at the next keyword: `r.id as r.name for r in roles
 * track by r.id` gives select `r.id`, label `r.name`, name `r`, collection `roles` and trackBy
 * `r.id`. A pair in brackets fills key and value instead of name.
 */
const CLAUSES =
  /^\s*(?<select>.+?)(?:\s+as\s+(?<label>.+?))?(?:\s+group\s+by\s+(?<group>.+?))?(?:\s+disable\s+when\s+(?<disabled>.+?))?(?:\s+with\s+class\s+(?<className>.+?))?\s+for\s+(?:(?<name>[\w$]+)|\(\s*(?<key>[\w$]+)\s*,\s*(?<value>[\w$]+)\s*\))\s+in\s+(?<collection>.+?)(?:\s+track\s+by\s+(?<trackBy>.+?))?$/s

const FORM =
  "'_select_ (as _label_)? (disable when _disable_) (with class _class_) for (_key_,)?_value_ in _collection_'"

export interface OptionsSet extends PopoverContent {
  selectValueMap: Record<string, SelectOption>
  getOptionFromViewValue(value: unknown): SelectOption | undefined
  getViewValueFromOption(option: SelectOption): unknown
}

export interface ParsedOptions {
  trackBy?: string
  getTrackByValue(value: unknown, key?: string | number): unknown
  /** Changes in this list mean that the options may have changed. */
  getWatchables(scope?: angular.IScope): unknown[]
  getOptions(): OptionsSet
}

export interface SelectOptionsService {
  parseOptionsExpression(
    text: string | undefined,
    scope: angular.IScope,
    attributes: angular.IAttributes,
  ): ParsedOptions
}

/**
 * Decides whether a collection is walked by index or by its own keys. `{ length: 2, 1: 'b' }`
 * passes, as its last index exists, while `{ length: 2 }` does not. The window is ruled out first
 * because it has a length as well.
 */
function isArrayLike(value: unknown): value is ArrayLike<unknown> {
  if (value === null || value === undefined || value === window) return false
  if (Array.isArray(value) || typeof value === 'string') return true
  if (typeof value !== 'object') return false
  const { length, nodeType } = value as { length?: unknown; nodeType?: number }
  if (nodeType === Node.ELEMENT_NODE && length) return true
  return length === 0 || (typeof length === 'number' && length > 0 && length - 1 in value)
}

interface Clauses {
  select: string
  label?: string
  group?: string
  disabled?: string
  className?: string
  key?: string
  valueName: string
  collection: string
  trackBy?: string
  /** One expression alone is the label, and the item itself the value. */
  hasViewValue: boolean
}

function matchClauses(text: string | undefined, { $attr }: angular.IAttributes): Clauses {
  const clauses = text?.match(CLAUSES)?.groups
  if (!clauses)
    throw new Error(
      `Expected expression in form of ${FORM} but got '${text}'. Attributes: ${JSON.stringify($attr)}`,
    )
  const hasViewValue = Boolean(clauses.label) || / as /.test(text ?? '')
  return { ...clauses, valueName: clauses.name ?? clauses.value, hasViewValue } as Clauses
}

/** The items with their keys; what begins with "$" belongs to the collection itself. */
const listEntries = (collection: object, asRecord: boolean): [string | number, unknown][] =>
  !asRecord && isArrayLike(collection)
    ? Array.from(collection, (value, index) => [index, value])
    : Object.entries(collection).filter(([key]) => !key.startsWith('$'))

/** Reads what a select offers, such as `role as role.label for role in vm.roles track by role.id`. */
export const buildSelectOptions = injectable(
  ['$parse', 'HashMap'],
  ($parse, { hashKey }): SelectOptionsService => ({
    parseOptionsExpression(text, scope, attributes) {
      const { nullable } = attributes
      const clauses = matchClauses(text, attributes)
      const { select, label, valueName, key: keyName, trackBy } = clauses

      const localsOf = (value: unknown, key?: string | number) => ({
        [valueName]: value,
        ...(keyName && { [keyName]: key }),
      })
      type Locals = ReturnType<typeof localsOf>
      const read = (expression: string) => {
        const parsed = $parse(expression)
        return (locals: Locals) => parsed(scope, locals)
      }
      const readIfGiven = (expression?: string) => (expression ? read(expression) : undefined)
      const getLabel = read(label ?? select)
      // `it.name for it in items` shows the name but chooses the whole item; with `as`, what
      // stands before it is chosen.
      const getViewValue = read(clauses.hasViewValue ? select : valueName)
      const getGroup = readIfGiven(clauses.group)
      const getDisabled = readIfGiven(clauses.disabled)
      const getClassName = readIfGiven(clauses.className)
      const getTracked = readIfGiven(trackBy)
      const getCollection = $parse(clauses.collection)
      const getNullLabel = $parse(nullable ?? '')

      const readCollection = (): object => getCollection(scope) ?? []
      // A `track by` expression reads the locals and ignores the first argument; without one the
      // value itself is hashed. Tracking lets an equal object loaded anew find its option, where a
      // hash by identity would not.
      const toKey = (value: unknown, locals: Locals) =>
        getTracked ? getTracked(locals) : hashKey(value)
      const getTrackByValue = (value: unknown, key?: string | number) =>
        toKey(value, localsOf(value, key))

      const toOption = ([key, value]: [string | number, unknown]) => {
        const locals = localsOf(value, key)
        const viewValue = getViewValue(locals)
        return new SelectOption(
          toKey(viewValue, locals),
          viewValue,
          getLabel(locals),
          getGroup?.(locals),
          getDisabled?.(locals),
          getClassName?.(locals),
        )
      }

      return {
        trackBy,
        getTrackByValue,
        // A flat list, because a collection watch compares entries one by one and not what lies
        // inside them. With a null label "Misc", an item `{ id: 1, name: 'Old' }` tracked by id
        // and a disable clause, it is ['Misc', 1, 'Old', undefined]; a new name changes the third
        // entry.
        getWatchables: () => [
          ...(nullable === undefined ? [] : [getNullLabel(scope)]),
          ...Object.entries(readCollection()).flatMap(([key, value]) => {
            const locals = localsOf(value, key)
            return [
              toKey(value, locals),
              ...[getLabel, getDisabled, getClassName].flatMap((get) => (get ? [get(locals)] : [])),
            ]
          }),
        ],
        getOptions() {
          const items = listEntries(readCollection(), Boolean(keyName)).map(toOption)
          // Without a prototype, a key such as "constructor" finds nothing unless an option has
          // it. If two options share a key, both are listed but the later one is found.
          const selectValueMap: Record<string, SelectOption> = Object.create(null)
          for (const item of items) selectValueMap[String(item.selectValue)] = item
          return {
            nullable,
            multiple: false,
            items,
            selectValueMap,
            getOptionFromViewValue: (value) => selectValueMap[String(getTrackByValue(value))],
            getViewValueFromOption: ({ viewValue }) =>
              trackBy ? angular.copy(viewValue) : viewValue,
            // Stands outside `items` and the map, so a lookup by its key gives undefined unless an
            // item has the key "null". The label is evaluated at each call and may change with the
            // scope.
            getNullOption: () =>
              new SelectOption(
                null,
                null,
                getNullLabel(scope) ?? null,
                null,
                false,
                'popover-select-null',
              ),
          }
        },
      }
    },
  }),
)

declare module '~/platform/services' {
  interface Services {
    $selectOptions: SelectOptionsService
  }
}
