/*
 * Turns a declaration of fields into a provider for the class of link records. The function given
 * to `entityProvider` has `buildClass` make the class from a new subclass of
 * `AbstractRelationClass`, then gives it a `RelationRecords` of its own, through which its
 * instances are created.
 */
import type { ServiceName, Services } from '~/platform/services'
import { AbstractRelationClass, type RelationClass } from './abstract-relation-class'
import { buildClass } from './build-class'
import { type EntityProvider, entityProvider } from './entity-provider'
import type { Constraints } from './fields/constraints'
import type { Fields } from './fields/declaration'
import type { FieldValues, InstanceOf, LinkName, ListTests } from './fields/field-values'
import { hide } from './hide'
import { RelationRecords } from './records/relation-records'

type RelationBase<F> = {
  new (data?: object): AbstractRelationClass<keyof F & string, LinkName<F>> & FieldValues<F>
  readonly $constraints: Constraints & F
} & Omit<typeof AbstractRelationClass, 'prototype' | '$factory'> &
  ListTests<F>

interface Declaration<F extends Fields> {
  /** The name under which the class is registered as a service. */
  className: string
  fields: F
}

/**
 * `RelationBase` leaves `$factory` out so that it can be typed here with the instances of the
 * finished class, including what `build` adds.
 */
type Registered<Class> = Class & {
  readonly $factory: { create(data?: object): InstanceOf<Class> }
}

/** Declares the class of the records on the links of a list, as `domainClass` declares an entity. */
export function relationClass<const F extends Fields>(
  declaration: Declaration<F>,
): EntityProvider<Registered<RelationBase<F>>>
export function relationClass<const F extends Fields, const Name extends ServiceName, Class>(
  declaration: Declaration<F>,
  services: readonly Name[],
  build: (Base: RelationBase<F>, services: Pick<Services, Name>) => Class,
): EntityProvider<Registered<Class>>
export function relationClass(
  { className, fields }: Declaration<Fields>,
  services: readonly ServiceName[] = [],
  build: (Base: never, services: Services) => RelationClass = (Base) => Base,
): EntityProvider<RelationClass> {
  return entityProvider(className, ($injector, $$services) => {
    const members = { $name: className }
    const Class = buildClass<RelationClass>(
      class extends AbstractRelationClass {},
      { members, fields, services, build },
      $injector,
      $$services,
    )
    // Has to follow `buildClass`: the records call `new` on the class they are given, which must
    // be the one that `build` returned.
    const $$records = new RelationRecords(Class)
    // Bound because `create` reaches its map of instances through `this`, which would otherwise be
    // the `$factory` object.
    hide(Class, { $$records, $factory: { create: $$records.create.bind($$records) } })
    return Class
  })
}
