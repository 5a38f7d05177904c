import { injectable, type ServiceName, type Services } from '~/platform/services'
import type { DomainBase } from './domain-class'
import type { Fields } from './fields/constraint'
import type { Constraints } from './fields/constraints'
import type { InstanceOf } from './fields/field-values'

/** Gives a class, as it is being declared, the fields and operations of a trait. */
export interface DomainMixin<F = Fields, Class = unknown> {
  (Base: object): object
  readonly fields: F
  readonly layer?: Class
}

/** Every mixin by its service name; whoever declares one adds it here. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface DomainMixins {}

export type MixinName = keyof DomainMixins & string

type All<Union> = (Union extends unknown ? (one: Union) => void : never) extends (
  all: infer Every,
) => void
  ? Every
  : never

export type MixinFields<Names extends MixinName> = All<
  { [Name in Names]: DomainMixins[Name] extends DomainMixin<infer F, unknown> ? F : never }[Names]
>

type ClassOf<Name extends MixinName> =
  DomainMixins[Name] extends DomainMixin<infer _, infer Class> ? Class : never

export type MixinOperations<Names extends MixinName> = All<
  { [Name in Names]: InstanceOf<ClassOf<Name>> }[Names]
>

export type MixinClass<Names extends MixinName> = All<
  { [Name in Names]: Omit<ClassOf<Name>, 'prototype'> }[Names]
>

/** Declares a trait that entity classes name among their `mixins`. Register it as a provider. */
export function domainMixin<const F extends Fields, const Name extends ServiceName, Class>(
  fields: F,
  services: readonly Name[],
  build: (Base: DomainBase<F>, services: Pick<Services, Name>) => Class,
): { $get: (...given: never) => DomainMixin<F, Class> } {
  const $get = injectable(['$injector'], ($injector) => {
    const given = Object.fromEntries(services.map((name) => [name, $injector.get(name)]))
    const mixin = (Base: object) => {
      ;(Base as { $constraints: Constraints }).$constraints.addConstraints(fields)
      return build(Base as never, given as never) as object
    }
    return Object.assign(mixin, { fields }) as DomainMixin<F, Class>
  })
  return { $get }
}
