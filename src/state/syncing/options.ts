import { isRecord } from '~/core-utilities/is-record'

/** Lays options over their defaults. Only an absent option takes its default; null is a choice. */
export const fillAbsent = <Given extends object, Defaults extends object>(
  given: Given,
  defaults: Defaults,
) => {
  const chosen = Object.entries(given).filter(([, value]) => value !== undefined)
  return { ...defaults, ...Object.fromEntries(chosen) } as Given & Required<Defaults>
}

export const isFunction = (value: unknown) => typeof value === 'function'
/** What can have members: a function counts too. */
export const isObjectLike = (value: unknown) => isRecord(value) || isFunction(value)
export const isText = (value: unknown) => typeof value === 'string'

/** Throws at the first requirement that does not hold, naming what is missing. */
export function requireOptions(machine: string, requirements: readonly [boolean, string][]) {
  const missing = requirements.find(([holds]) => !holds)
  if (missing) throw new Error(`${machine} missing required ${missing[1]}`)
}
