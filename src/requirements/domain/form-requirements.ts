import { domainClass, type ServiceOf } from '~/domain/entities'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'

/** A form that a task of a project, or of its template, asks to fill in. */
export const FormRequirementDomainProvider = domainClass({
  className: 'FormRequirementDomain',
  collection: FORM_REQUIREMENT_COLLECTION,
  mixins: ['OrgIdMixin', 'FeedableMixin', '$$AbstractRequirement'],
  fields: {
    task: { type: 'Domain', domainClass: 'TaskDomain' },
    form: { type: 'Domain', domainClass: 'FormDomain' },
    formVersion: { type: 'string' },
    /** The id of what was answered. */
    formResponse: { type: 'string', nullable: true },
    assetFormRequirements: {
      type: 'DomainCollection',
      domainClass: 'AssetFormRequirementDomain',
      link: 'requirement',
    },
  },
})

/** A form that the task of one asset asks for. */
export const AssetFormRequirementDomainProvider = domainClass({
  className: 'AssetFormRequirementDomain',
  collection: ASSET_FORM_REQUIREMENT_COLLECTION,
  mixins: ['OrgIdMixin', 'FeedableMixin', '$$AbstractRequirement'],
  fields: {
    assetTask: { type: 'Domain', domainClass: 'AssetTaskDomain' },
    requirement: { type: 'Domain', domainClass: 'FormRequirementDomain', nullable: true },
    form: { type: 'Domain', domainClass: 'FormDomain' },
    formVersion: { type: 'string' },
    formResponse: { type: 'string' },
  },
})

declare module '~/platform/services' {
  interface Services {
    FormRequirementDomain: ServiceOf<typeof FormRequirementDomainProvider>
    AssetFormRequirementDomain: ServiceOf<typeof AssetFormRequirementDomainProvider>
  }
}
