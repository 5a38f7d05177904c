import angular from 'angular'
import { apiUrl } from '~/core-utilities/rest-access'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { writeChanges } from '~/domain/queue/write-changes'
import type { FormField, FormVersion } from '~/forms/fields/form-field'
import { FORM_COLLECTION } from '~/forms/names'
import { readVersion } from './form-versions'

/** How long the maker of a new form waits for the stored record, in ms. */
const LONGEST_LOADING = 5000

const late = () => new Promise<null>((resolve) => setTimeout(resolve, LONGEST_LOADING, null))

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
    const send = <Reply>(method: string, url: string, body: object) =>
      fetchUtils.requestWithAuth<Reply>(url, { method, body: angular.toJson(body) })

    class FormDomain extends Base {
      /** Stores a new form with its first version, and gives the stored form. */
      static createForm(form: FormDomain, fields: readonly FormField[]) {
        const create = async () => {
          const { title, description } = form
          const data = { title, description, organization: form.$getLink('organization') }
          const { id } = await send<{ id: string }>('POST', apiUrl(FORM_COLLECTION), {
            ...data,
            fields,
          })
          const loaded = FormDomain.$get(id, true).catch(() => null)
          // The form stands, also while the database can't be reached.
          return ((await Promise.race([loaded, late()])) ??
            FormDomain.$$records.instantiate({ ...data, $id: id })) as FormDomain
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
