import { getServices, injectable, type ServiceName, type Services } from '~/platform/services'
import type { DomainClass } from './abstract-domain-class'
import type { Layer } from './build-class'
import type { DomainBase } from './domain-class'
import type { Fields } from './fields/declaration'
import type { InstanceOf } from './fields/field-values'

/** Gives a class, as it is being declared, the fields and operations of a trait. */
export interface DomainMixin<F = Fields, Class = unknown> {
  (Base: DomainClass): DomainClass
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
): { $get: (...given: never) => DomainMixin<F, Class> }
export function domainMixin(
  fields: Fields,
  services: readonly ServiceName[],
  build: (Base: never, services: Services) => DomainClass,
) {
  const layer: Layer<DomainClass> = { build }
  const $get = injectable(['$injector'], ($injector) => {
    const given = getServices($injector, services)
    const mixin = (Base: DomainClass) => {
      Base.$constraints.addConstraints(fields)
      return layer.build(Base, given)
    }
    return Object.assign(mixin, { fields })
  })
  return { $get }
}
