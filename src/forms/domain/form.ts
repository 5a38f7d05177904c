import angular from 'angular'
import { apiUrl } from '~/core-utilities/rest-access'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { writeChanges } from '~/domain/queue/write-changes'
import type { FormField, FormVersion } from '~/forms/fields/form-field'
import { FORM_COLLECTION } from '~/forms/names'
import { readVersion } from './form-versions'

/** What an organization asks its people. The questions are kept in versions. */
export const FormDomainProvider = domainClass(
  {
    className: 'FormDomain',
    collection: FORM_COLLECTION,
    mixins: ['OrgMixin'],
    fields: {
      title: { type: 'string', blank: false },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      organization: { type: 'DomainLink', domainClass: 'OrganizationDomain' },
      /** What new responses answer; without it the form takes none. */
      currentVersion: { type: 'string', nullable: true },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['$q', 'FirebaseUtil', '$persistentCacheFactory', 'fetchUtils'],
  (Base, { $q, FirebaseUtil, $persistentCacheFactory, fetchUtils }) => {
    const send = (method: string, url: string, body: object) =>
      fetchUtils.requestWithAuth(url, { method, body: angular.toJson(body) })

    class FormDomain extends Base {
      /**
       * Stores a new form with its first version. It keeps the id that it has here: sent again after a
       * lost answer, it is still one form.
       */
      static createForm(form: FormDomain, fields: readonly FormField[]) {
        const { $id, title, description = null } = form
        const data = { title, description, organization: form.$getLink('organization'), fields }
        const create = async () => {
          await writeChanges(form, () => send('PUT', apiUrl(FORM_COLLECTION, $id), data))
          form.$$persisted = true
          form.$bind()
          return form
        }
        return $q.resolve(create())
      }

      /** Stores the form's own changes; questions that differ become a new version. */
      static updateForm(form: FormDomain, fields: readonly FormField[]) {
        const url = apiUrl(FORM_COLLECTION, form.$id)
        const update = (changes: object) => send('PATCH', url, { ...changes, fields })
        return $q.resolve(writeChanges(form, update))
      }

      static getVersion(form: string, version: string): angular.IPromise<FormVersion | null> {
        return $q.resolve(readVersion(FirebaseUtil, $persistentCacheFactory, form, version))
      }

      static getCurrentVersion(id: string): angular.IPromise<FormVersion | null> {
        return FormDomain.$get(id).then((form) => form?.getCurrentVersion() ?? null)
      }

      getCurrentVersion(): angular.IPromise<FormVersion | null> {
        const { currentVersion } = this
        return currentVersion
          ? FormDomain.getVersion(this.$id, currentVersion)
          : $q.resolve<FormVersion | null>(null)
      }

      /** Whether nothing was entered into a new form yet. */
      isEmpty() {
        return !this.title && !this.description
      }

      override toString() {
        return this.title ?? ''
      }
    }
    return FormDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    FormDomain: ServiceOf<typeof FormDomainProvider>
  }
}
