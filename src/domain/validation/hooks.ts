import { hide } from '~/domain/entities/hide'

/** What a save or a delete hands to every hook; link lists read the values of their entries here. */
export type SaveArguments = Record<string, unknown>

const MOMENTS = [
  'BeforeValidation',
  'BeforeSave',
  'AfterSave',
  'BeforeDelete',
  'AfterDelete',
] as const

type Moment = (typeof MOMENTS)[number]

type Hook<Instance> = (
  instance: Instance,
  args: SaveArguments | undefined,
  ...more: never[]
) => unknown

/** Registers a hook; what follows the callback are more arguments for it, and its receiver. */
export type RegisterHook = <Instance>(
  this: new (
    data?: object,
  ) => Instance,
  callback: Hook<Instance>,
  args?: readonly unknown[],
  context?: unknown,
) => void

type Closure = (instance: object, args: SaveArguments | undefined) => unknown

/** The hooks of one class, in the order of registration. */
export class Hooks {
  private readonly closures = new Map<Moment, Closure[]>()

  /** Gives the class its operations to register hooks. */
  constructor(Class: object) {
    for (const moment of MOMENTS)
      hide(Class, {
        [`$do${moment}`]: (
          callback: (...given: unknown[]) => unknown,
          args: readonly unknown[] = [],
          context?: unknown,
        ) => {
          const more = [...args]
          const closure: Closure = (...given) => callback.apply(context, [...given, ...more])
          this.closures.set(moment, [...(this.closures.get(moment) ?? []), closure])
        },
      })
  }

  /** Starts each hook once the one before has returned, and waits for all of them together. */
  run(moment: Moment, instance: object, args?: SaveArguments): Promise<unknown> {
    const closures = this.closures.get(moment) ?? []
    return Promise.all(closures.map((closure) => closure(instance, args)))
  }
}
