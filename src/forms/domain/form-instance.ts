/*
 * Defines the record of a form given out for some target, and ties to it the responses by their
 * own `target` link. Its text is built by the same helper that responses use, so both read alike.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { FORM_INSTANCE_COLLECTION } from '~/forms/names'
import { describeSubmission } from './submission-text'

/** A form that was handed out for a record, with all that is answered to it there. */
export const FormInstanceDomainProvider = domainClass(
  {
    className: 'FormInstanceDomain',
    collection: FORM_INSTANCE_COLLECTION,
    fields: {
      form: { type: 'string' },
      formVersion: { type: 'string' },
      target: { type: 'DomainLink', nullable: true },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain' },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      formResponses: {
        type: 'DomainCollection',
        domainClass: 'FormResponseDomain',
        link: 'target',
      },
    },
  },
  [],
  (Base) =>
    class FormInstanceDomain extends Base {
      override toString() {
        // The helper needs `form`, `createdBy` and `lastUpdated` from here; without a title at
        // hand it shows the form's id.
        return describeSubmission(this)
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    FormInstanceDomain: ServiceOf<typeof FormInstanceDomainProvider>
  }
}
