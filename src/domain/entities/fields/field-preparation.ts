/*
 * Completes a declared field's constraint and class according to the field's type. prepareField
 * looks the type up in PREPARATIONS, so a plain string or number passes through with at most a
 * list test added. Links, linked documents and collections leave part of their work in the
 * bootstrapper's queue, because the classes they name may not exist yet. The constraint is changed
 * in place, and the values and accessors of the field read it afterwards.
 */
import type { DomainClass } from '~/domain/entities/abstract-domain-class'
import type { RecordClass } from '~/domain/entities/field-record'
import { hide } from '~/domain/entities/hide'
import { DomainCollection } from '~/domain/entities/lists/link-collection'
import { capitalize, dashSeparate } from '~/domain/entities/names'
import { SERVER_TIMESTAMP } from '~/platform/realtime-database'
import type { HeldConstraint } from './constraints'
import type { FieldType } from './declaration'
import { installLinkedDocument } from './linked-document'

type Prepare = (Class: RecordClass, name: string, constraint: HeldConstraint) => void

/** Puts the class into the place of its name once all classes are known. */
const resolveDomainClass: Prepare = ({ $name, $$services }, name, constraint) =>
  $$services.bootstrapper.queue(() => {
    const { domainClass } = constraint
    if (typeof domainClass !== 'string')
      throw new Error(
        `attempting to inject invalid domain class into constraint ${name} of class ${$name}`,
      )
    // An unknown name stays a string, which linkedClass later reads as no class.
    constraint.domainClass = $$services.findClass<DomainClass>(domainClass) ?? domainClass
  })

const prepareLink: Prepare = (Class, name, constraint) => {
  const { $domain } = Class.$$services
  if (!constraint.domainClass) return
  // The comparison needs domainClass while it is still a name, so it comes before the class is
  // resolved. The function puts off asking for the user until a default is needed, and replaces a
  // declared default.
  if (name === 'createdBy' && constraint.domainClass === $domain.$$userDomainName)
    constraint.defaultValue = () => $domain.$$currentUser()
  resolveDomainClass(Class, name, constraint)
}

const ACCOUNTING_DATES = ['dateCreated', 'lastUpdated']

/** What a field needs of its class besides a place for its value. */
const PREPARATIONS: Partial<Record<FieldType, Prepare>> = {
  Domain: prepareLink,
  DomainLink: prepareLink,
  Date(_Class, name, constraint) {
    if (ACCOUNTING_DATES.includes(name)) constraint.defaultValue = () => SERVER_TIMESTAMP
  },
  LinkedDocument(Class, name, constraint) {
    resolveDomainClass(Class, name, constraint)
    installLinkedDocument(Class, name, constraint)
  },
  DomainCollection(Class, name, constraint) {
    const list = new DomainCollection(Class, constraint.listName ?? dashSeparate(name), constraint)
    // Defined this way the property is neither enumerable nor writable. It must exist before
    // fieldAccessors runs for the field, since that reads it once.
    Object.defineProperty(constraint, 'collectionClass', { value: list })
    Class.$$services.bootstrapper.queue(() => list.setUp())
  },
  NestedDocument({ prototype }, name, { nestedDocumentClass: Document }) {
    if (typeof Document !== 'function')
      throw new Error(
        'DomainClass: Defined invalid NestedDocument Constraint. nestedDocumentClass must be a valid constructor function matching the NestedDocument interface.',
      )
    hide(prototype, {
      [`$create${capitalize(name)}`](data: unknown) {
        return new Document(this as never, data, name)
      },
    })
  },
}

export function prepareField(Class: RecordClass, name: string, constraint: HeldConstraint) {
  PREPARATIONS[constraint.type]?.(Class, name, constraint)
  const { type, inList } = constraint
  // Link and collection types get no test. Values are compared without conversion, so '1' is not
  // in [1].
  if (Array.isArray(inList) && !type.startsWith('Domain')) {
    const hasInList = { [`$${name}HasInList`]: (value: unknown) => inList.includes(value) }
    hide(Class, hasInList)
    hide(Class.prototype, hasInList)
  }
}
