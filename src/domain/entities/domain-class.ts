import type { ServiceName, Services } from '~/platform/services'
import { AbstractDomainClass, type DomainClass, type EntityFactory } from './abstract-domain-class'
import { buildClass } from './build-class'
import { type EntityProvider, entityProvider } from './entity-provider'
import type { Constraints } from './fields/constraints'
import type { Fields } from './fields/declaration'
import type { FieldValues, InstanceOf, LinkName, ListTests } from './fields/field-values'
import { hide } from './hide'
import type { ListOperations } from './lists/list-types'
import type { MixinClass, MixinFields, MixinName, MixinOperations } from './mixin'
import { EntityRecords } from './records/entity-records'

/** What a declaration gives a class before the feature adds its own operations. */
export type DomainBase<F, Operations = unknown, ClassOperations = unknown> = {
  new (
    data?: object,
  ): AbstractDomainClass<keyof F & string, LinkName<F>> &
    FieldValues<F> &
    ListOperations<F, []> &
    Operations
  readonly $constraints: Constraints & F
} & Omit<typeof AbstractDomainClass, 'prototype' | '$factory'> &
  ListOperations<F, [id: string]> &
  ListTests<F> &
  ClassOperations

type BaseOf<F, Mixins extends MixinName> = [Mixins] extends [never]
  ? DomainBase<F>
  : DomainBase<F & MixinFields<Mixins>, MixinOperations<Mixins>, MixinClass<Mixins>>

interface Declaration<F extends Fields, Mixins extends MixinName> {
  /** The name under which the class is registered as a service. */
  className: string
  collection: string
  fields: F
  /** Traits that several classes share, by their service names. */
  mixins?: readonly Mixins[]
  /** False for records that need not follow the database after a save. */
  autoBind?: boolean
  /** Deletes a record in place of the application's delete handler. */
  deleteEntity?: DomainClass['$$deleteEntity']
}

/** A class as others get it from the injector. */
type Registered<Class> = Class & { readonly $factory: EntityFactory<InstanceOf<Class>> }

/**
 * Declares an entity class: its fields with their rules, links and lists, then the services that its
 * own operations need, and the operations. The result is a provider, to be registered under the
 * class name.
 *
 * A class whose fields link to itself is declared first and then returned by its name, or its type
 * would depend on itself.
 */
export function domainClass<const F extends Fields, const Mixins extends MixinName = never>(
  declaration: Declaration<F, Mixins>,
): EntityProvider<Registered<BaseOf<F, Mixins>>>
export function domainClass<
  const F extends Fields,
  const Name extends ServiceName,
  Class,
  const Mixins extends MixinName = never,
>(
  declaration: Declaration<F, Mixins>,
  services: readonly Name[],
  build: (Base: BaseOf<F, Mixins>, services: Pick<Services, Name>) => Class,
): EntityProvider<Registered<Class>>
/** The declaration gives the base all that the feature's own layer asks of it. */
export function domainClass(
  {
    className,
    collection,
    fields,
    mixins,
    autoBind = true,
    deleteEntity,
  }: Declaration<Fields, MixinName>,
  services: readonly ServiceName[] = [],
  build: (Base: never, services: Services) => DomainClass = (Base) => Base,
): EntityProvider<DomainClass> {
  return entityProvider(className, ($injector, $$services) => {
    const members = {
      $name: className,
      COLLECTION: collection,
      $$autoBind: autoBind,
      $$deleteEntity: deleteEntity,
    }
    const Class = buildClass<DomainClass>(
      class extends AbstractDomainClass {},
      { members, fields, mixins, services, build },
      $injector,
      $$services,
    )
    const $$records = new EntityRecords($$services, Class)
    hide(Class, {
      $$records,
      $factory: {
        create: $$records.create.bind($$records),
        instantiate: $$records.instantiate.bind($$records),
      },
    })
    $$services.$domain.registerDomain(collection, Class)
    return Class
  })
}
