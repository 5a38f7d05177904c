import type angular from 'angular'
import { Hooks } from '~/domain/validation/hooks'
import type { EntityServices } from './entity-services'
import type { RecordClass } from './field-record'
import type { Fields } from './fields/constraint'
import { Constraints } from './fields/constraints'
import { hide } from './hide'

interface Plan {
  /** The base class of all entities, or of all relations. */
  Parent: new (
    data?: object | null,
  ) => object
  members: { $name: string; [member: string]: unknown }
  fields: Fields
  mixins: readonly string[]
  services: readonly string[]
  build?(Base: never, services: never): unknown
}

/** Builds a declared class: the framework's members, then the mixins, then the feature's own layer. */
export function buildClass(
  { Parent, members, fields, mixins, services, build }: Plan,
  $injector: angular.auto.IInjectorService,
  $$services: EntityServices,
) {
  const Declared = class extends Parent {} as unknown as RecordClass
  hide(Declared, { ...members, $$services, $$hooks: new Hooks(Declared) })
  const $constraints = new Constraints(Declared)
  hide(Declared, { $constraints })
  hide(Declared.prototype, { $constraints, COLLECTION: members.COLLECTION })

  const Mixed = mixins.reduce(
    (Base, name) => $injector.get<(Base: RecordClass) => RecordClass>(name)(Base),
    Declared,
  )
  $constraints.addConstraints(fields)
  const given = Object.fromEntries(services.map((name) => [name, $injector.get(name)]))
  return build?.(Mixed as never, given as never) ?? Mixed
}
