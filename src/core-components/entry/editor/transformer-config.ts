/*
 * Describes the modes a directive can switch between and checks them when it is set up, so that a
 * bad configuration throws before anything is drawn.
 */
import type angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'

export interface TransformerMode {
  name: string
  /** Wins over `templateUrl`. */
  template?:
    | string
    | ((element: JQLite, attributes: angular.IAttributes, value?: unknown) => string)
  templateUrl?: string
  /**
   * If several modes set this, the last of them counts.
   */
  defaultMode?: boolean
  /** The template waits for this promise, and a template function gets its value. */
  compileOnPromise?(
    scope: angular.IScope,
    element: JQLite,
    attributes: angular.IAttributes,
  ): PromiseLike<unknown>
}

export interface TransformerConfig {
  modes: TransformerMode[]
  /** With `bindToController`, the controller of this name holds `currentMode`, else the scope. */
  controllerAs?: string
  bindToController?: boolean
}

const fail = (problem: string): never => {
  throw new Error(`TransformerDirectiveFactory: ${problem}`)
}

const isMode = (mode: Partial<TransformerMode> | null) =>
  isRecord(mode) &&
  typeof mode?.name === 'string' &&
  (['string', 'function'].includes(typeof mode.template) || typeof mode.templateUrl === 'string')

/** The modes by their upper-cased names. */
export function collectModes(config: TransformerConfig): Readonly<Record<string, string>> {
  if (!isRecord(config)) fail(`configuration parameter must be an object! Received:${config}`)
  if (!Array.isArray(config.modes))
    fail('configuration object must have a "modes" property containing an array')
  // Without a prototype there are no inherited keys, so `in` finds nothing but modes.
  const names: Record<string, string> = Object.create(null)
  for (const mode of config.modes) {
    // For the error messages. JSON leaves functions out, so a mode with a template function
    // appears there without it.
    const text = JSON.stringify(mode)
    if (!isMode(mode))
      fail(
        `Invalid mode object. Must have a name and either a template or templateUrl property! Received:${text}`,
      )
    // The key ignores case while the value keeps the spelling: `list` is stored as `LIST: 'list'`,
    // and a later `List` counts as a duplicate.
    const key = mode.name.toUpperCase()
    if (key in names) fail(`Mode configuration contains duplicate modes!:${text}`)
    names[key] = mode.name
  }
  return Object.freeze(names)
}
