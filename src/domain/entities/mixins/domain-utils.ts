import angular from 'angular'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import { isLink } from '~/domain/entities/links'

const asDomainLink = ({ $id, $class }: DomainInstance) => ({
  id: $id,
  collection: $class.COLLECTION,
})

/** Turns instances into what commands to the server hold of them. */
export const DomainUtils = {
  asDomainLink,

  getAsLink(value: unknown) {
    if (value === null || value === undefined) return null
    if (typeof value !== 'object') throw new Error('domainUtils.getAsLink expects an object.')
    if ('$class' in value) return asDomainLink(value as DomainInstance)
    if (isLink(value)) return { id: value.id, collection: value.collection }
    throw new Error('domainUtils.getAsLink expects a valid domain link or instance.')
  },

  /** The command that sends the changed fields; the server keeps the accounting ones itself. */
  serializeUpdate(method: string, instance: DomainInstance, options: object = {}) {
    const { dateCreated, lastUpdated, createdBy, ...changes } = instance.$serialize()
    return angular.merge({ ...changes, method, id: instance.$id }, options)
  },
}

declare module '~/platform/services' {
  interface Services {
    DomainUtils: typeof DomainUtils
  }
}
