import type { HookOperations } from '~/domain/validation/hooks'
import type { ServiceName, Services } from '~/platform/services'
import { AbstractRelationClass, type RelationClass } from './abstract-relation-class'
import { buildClass } from './build-class'
import { type EntityProvider, entityProvider } from './entity-provider'
import type { Fields } from './fields/constraint'
import type { Constraints } from './fields/constraints'
import type { FieldValues, InstanceOf, LinkName, ListTests } from './fields/field-values'
import { hide } from './hide'
import { RelationRecords } from './records/relation-records'

export type RelationBase<F> = {
  new (data?: object): AbstractRelationClass<keyof F & string, LinkName<F>> & FieldValues<F>
  readonly $constraints: Constraints & F
} & Omit<typeof AbstractRelationClass, 'prototype'> &
  HookOperations &
  ListTests<F>

interface Declaration<F extends Fields> {
  /** The name under which the class is registered as a service. */
  className: string
  fields: F
}

type Registered<Class> = Class & {
  readonly $factory: { create(data?: object): InstanceOf<Class> }
}

/** Declares the class of the records on the links of a list, as `domainClass` declares an entity. */
export function relationClass<
  const F extends Fields,
  const Name extends ServiceName = never,
  Class = RelationBase<F>,
>(
  { className, fields }: Declaration<F>,
  services: readonly Name[] = [],
  build?: (Base: RelationBase<F>, services: Pick<Services, Name>) => Class,
): EntityProvider<Registered<Class>> {
  return entityProvider(className, ($injector, $$services) => {
    const members = { $name: className }
    const plan = { Parent: AbstractRelationClass, members, fields, mixins: [], services, build }
    const Class = buildClass(plan as never, $injector, $$services) as RelationClass
    const $$records = new RelationRecords(Class)
    hide(Class, { $$records, $factory: { create: $$records.create.bind($$records) } })
    return Class as unknown as Registered<Class>
  })
}
