import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { getAsLink } from '~/core-utilities/links'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { ServiceOf } from '~/domain/entities/entity-provider'
import { domainMixin } from '~/domain/entities/mixin'

function currentOrganization(mixin: string) {
  const link = getAsLink(getCurrentOrganization())
  if (!link?.id)
    throw new Error(`${mixin} failed to retrieve the currently selected organization ID`)
  return link
}

/** Puts the id of the chosen organization into the field `org` of a record that has none. */
export const OrgIdMixinProvider = domainMixin({}, [], (Base) => {
  Base.$doBeforeValidation((instance: DomainInstance & { org?: string | null }) => {
    instance.org ||= currentOrganization('OrgIdMixin').id
  })
  return Base
})

/** Puts the chosen organization into the field `organization` of a record that has none. */
export const OrgMixinProvider = domainMixin({}, [], (Base) => {
  Base.$doBeforeValidation((instance: DomainInstance) => {
    if (!instance.$getLink('organization').id)
      instance.$setLink('organization', currentOrganization('OrgMixin'))
  })
  return Base
})

declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    OrgIdMixin: ServiceOf<typeof OrgIdMixinProvider>
    OrgMixin: ServiceOf<typeof OrgMixinProvider>
  }
}
