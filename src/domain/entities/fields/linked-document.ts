import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { RecordClass } from '~/domain/entities/field-record'
import { hide } from '~/domain/entities/hide'
import { capitalize } from '~/domain/entities/names'
import type { HeldConstraint } from './constraints'
import { linkedClass } from './link-forms'

/** Gives the instances of a class their one record of another class, which has the same id. */
export function installLinkedDocument(
  { $name, prototype, $$services: { $domain, $q } }: RecordClass,
  name: string,
  constraint: HeldConstraint,
) {
  const [get, create] = [`$get${capitalize(name)}`, `$create${capitalize(name)}`]
  const documents = () => {
    const Linked = linkedClass(constraint)
    if (!Linked) throw new Error(`${$name}.${name}: ${constraint.domainClass} is not available`)
    return Linked.$$records
  }
  const createDocument = async (id: string) => {
    const document = documents().create({}, null, id)
    await document.$save()
    // Whatever is stored under its id from now on is its own.
    if (!document.$$listener) documents().follow(document)
    return document
  }
  hide(prototype, {
    [get]: $domain.cacheResult(`${$name}-${get}`, function (this: DomainInstance) {
      const read = async () => (await documents().get(this.$id)) ?? createDocument(this.$id)
      return $q.resolve(read())
    }),
    [create](this: DomainInstance) {
      return $q.resolve(createDocument(this.$id))
    },
  })
}
