import type angular from 'angular'
import { Hooks } from '~/domain/validation/hooks'
import { getServices, type ServiceName, type Services } from '~/platform/services'
import type { EntityServices } from './entity-services'
import type { RecordClass } from './field-record'
import { Constraints } from './fields/constraints'
import type { Fields } from './fields/declaration'
import { hide } from './hide'

/** What is laid over a class, such as the operations of a feature. */
export interface Layer<Class> {
  build(Base: Class, services: Services): Class
}

interface Plan<Class> extends Layer<Class> {
  members: { $name: string; COLLECTION?: string; [member: string]: unknown }
  fields: Fields
  mixins?: readonly string[]
  services: readonly ServiceName[]
}

/**
 * Makes a declared class of a bare one: gives it the framework's members, then the mixins, then the
 * feature's own layer.
 */
export function buildClass<Class extends RecordClass>(
  Bare: Class,
  { members, fields, mixins = [], services, build }: Plan<Class>,
  $injector: angular.auto.IInjectorService,
  $$services: EntityServices,
): Class {
  hide(Bare, { ...members, $$services, $$hooks: new Hooks(Bare) })
  const $constraints = new Constraints(Bare)
  hide(Bare, { $constraints })
  hide(Bare.prototype, { $constraints, COLLECTION: members.COLLECTION })
  const Mixed = mixins.reduce(
    (Base, name) => $injector.get<(Base: Class) => Class>(name)(Base),
    Bare,
  )
  $constraints.addConstraints(fields)
  return build(Mixed, getServices($injector, services))
}
