import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import { hide } from '~/domain/entities/hide'
import type { DomainCollection } from './link-collection'

type Operation = (ownerId: string, ...given: unknown[]) => unknown

/** The operations that a list gives its owner class, as the words before and after the list's name. */
const INSTALLED = {
  getFirstRelation: ['$getFirst', 'Relation'],
  getFirstItem: ['$getFirst', 'Item'],
  getRelation: ['$get', 'Relation'],
  getRelationRef: ['$get', 'RelationRef'],
  getAllRelations: ['$getAll', 'Relations'],
  getRelations: ['$get', 'Relations'],
  getItems: ['$get', 'List'],
  getAllItems: ['$getAll', 'List'],
  addItem: ['$addTo', ''],
  removeItem: ['$removeFrom', ''],
} as const

const SUBLINK_OPERATIONS = ['getSubLinkRelations', 'getSubLinkItems'] as const

type OperationName = keyof typeof INSTALLED | (typeof SUBLINK_OPERATIONS)[number]

const OPERATIONS = [...Object.keys(INSTALLED), ...SUBLINK_OPERATIONS] as OperationName[]

const operationOf = (list: DomainCollection, name: OperationName) =>
  list[name].bind(list) as Operation

/** The class operations take the owner's id first; those of an instance know it. */
export function installOperations(list: DomainCollection) {
  const ofClass: Record<string, Operation> = {}
  const ofInstance: Record<string, unknown> = {}
  for (const [operation, [before, after]] of Object.entries(INSTALLED)) {
    const name = `${before}${list.methodStub}${after}`
    const run = operationOf(list, operation as OperationName)
    ofClass[name] = run
    ofInstance[name] = function (this: DomainInstance, ...given: unknown[]) {
      return run(this.$id, ...given)
    }
  }
  hide(list.$$class, ofClass)
  hide(list.$$class.prototype, ofInstance)
}

/** The operations of one list for one owner, without the owner's id. */
export type DomainCollectionInstance = {
  [Name in OperationName]: DomainCollection[Name] extends (
    ownerId: string,
    ...given: infer Given
  ) => infer Result
    ? (...given: Given) => Result
    : never
}

export const ofOwner = (list: DomainCollection, owner: { $id: string }) =>
  Object.fromEntries(
    OPERATIONS.map((name) => [
      name,
      (...given: unknown[]) => operationOf(list, name)(owner.$id, ...given),
    ]),
  ) as DomainCollectionInstance
