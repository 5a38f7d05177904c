/*
 * Adds to an owner class one current value of another class and a history of earlier ones, by
 * changing the class in place and handing the same class back. Both added methods go through
 * `replace`, which looks up the current value, archives it if there is one and then assigns the
 * next. A hook after each save of the owner links the current value to it and stores the value if
 * it is still new.
 */
import type angular from 'angular'
import type { DomainClass, DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { InstanceNamed, InstanceOf } from '~/domain/entities/fields/field-values'
import { hide } from '~/domain/entities/hide'
import { capitalize } from '~/domain/entities/names'
import { injectable } from '~/platform/services'

/** An owner or a value, whose fields carry names that only the class knows. */
type Dynamic = DomainInstance & Record<string, unknown>

/**
 * For the property `rate` these are `currentRate`, `archiveRate` and `updateRate`; the runtime
 * names are built the same way with `capitalize`, so the two must change together.
 */
type Archivable<ClassName extends string, Property extends string> = {
  [Name in `current${Capitalize<Property>}`]: InstanceNamed<ClassName> | null
} & {
  [Name in `archive${Capitalize<Property>}`]: (
    next?: InstanceNamed<ClassName>,
  ) => angular.IPromise<unknown>
} & {
  [Name in `update${Capitalize<Property>}`]: (
    next: InstanceNamed<ClassName>,
  ) => angular.IPromise<unknown>
}

/** Lets records hold one current value of a kind, and keep the earlier ones as its history. */
type ArchivableMixin = <Base, const ClassName extends string, const Property extends string>(
  Base: Base,
  domainClassName: ClassName,
  propertyName: Property,
  /** The value's field that points back to its owner. */
  linkField: string,
) => Omit<Base, 'prototype'> & {
  new (data?: object): InstanceOf<Base> & Archivable<ClassName, Property>
}

export const buildArchivableMixin = injectable(['$injector', '$q'], ($injector, $q) => {
  const archivable = (
    Owner: DomainClass,
    domainClassName: string,
    propertyName: string,
    linkField: string,
  ) => {
    const Property = capitalize(propertyName)
    const [current, archive, update] = [
      `current${Property}`,
      `archive${Property}`,
      `update${Property}`,
    ]
    // The class is looked up only when a value is made, so applying the mixin doesn't need it yet.
    const build = () => $injector.get<DomainClass>(domainClassName).$factory.create() as Dynamic

    const saveIfNew = (value: Dynamic) => (value.$isPersisted() ? null : value.$save())

    const assign = (owner: Dynamic, value = build()) => {
      value[linkField] = owner
      const saved = saveIfNew(value)
      owner[current] = value
      return $q.all([saved, owner.$save()])
    }

    // Clears the current value at once, before either save has finished; `assign` counts on that
    // when it runs next.
    const archiveValue = (owner: Dynamic, old: Dynamic) => {
      owner[current] = null
      old.isArchived = true
      const addToHistory = owner[`$addTo${Property}History`] as (value: object) => unknown
      return $q.all([old.$save(), addToHistory.call(owner, old)])
    }

    const replace = (owner: Dynamic, next?: Dynamic) =>
      owner.$getDomainLink(current).then((old): angular.IPromise<unknown> | null => {
        // The order in the array matters: `archiveValue` sets the current value to null, so run
        // second it would wipe out what `assign` has just set. Without `next`, `assign` builds a
        // fresh value.
        if (old) return $q.all([archiveValue(owner, old as Dynamic), assign(owner, next)])
        return next ? assign(owner, next) : null
      })

    Owner.$constraints.addConstraints({
      [current]: { type: 'Domain', domainClass: domainClassName, defaultValue: build },
      [`${propertyName}History`]: {
        type: 'DomainCollection',
        domainClass: domainClassName,
        link: linkField,
      },
    })
    hide(Owner.prototype, {
      [archive](this: Dynamic, next?: Dynamic) {
        return replace(this, next)
      },
      [update](this: Dynamic, next?: Dynamic) {
        // Thrown at the call, not given as a rejected promise.
        if (!next) throw new Error(`You called ${update} without a ${propertyName}!`)
        return replace(this, next)
      },
    })
    // Covers the default value, which comes from the constraint and has not passed through
    // `assign`.
    Owner.$doAfterSave((owner) => {
      const value = (owner as Dynamic)[current] as Dynamic | null
      if (!value) return null
      value[linkField] = owner
      return saveIfNew(value)
    })
    return Owner
  }
  return archivable as unknown as ArchivableMixin
})

declare module '~/platform/services' {
  interface Services {
    ArchivableMixin: ArchivableMixin
  }
}
