import angular from 'angular'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import { asLink, linkTo } from '~/domain/entities/links'

/** Turns instances into what commands to the server hold of them. */
export const DomainUtils = {
  asDomainLink: linkTo,

  getAsLink(value: unknown) {
    if (value === null || value === undefined) return null
    if (typeof value !== 'object') throw new Error('domainUtils.getAsLink expects an object.')
    const link = asLink(value)
    if (link) return { id: link.id, collection: link.collection }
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
