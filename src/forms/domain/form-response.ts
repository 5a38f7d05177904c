import type angular from 'angular'
import { getNewId } from '~/core-utilities/record-id'
import { domainClass, json, type ServiceOf } from '~/domain/entities'
import { buildCommandSender } from '~/domain/queue/online-commands'
import { writeChanges } from '~/domain/queue/write-changes'
import type { AnswerEntry } from '~/forms/fields/answer'
import { hydrate, serializeDates, serializeResponseFields } from '~/forms/fields/answer-text'
import { type MergedFields, mergeFields } from '~/forms/fields/merge-fields'
import { createFromFormField } from '~/forms/fields/new-answer'
import { validateFieldResult } from '~/forms/fields/validate-answer'
import { FORM_RESPONSE_COLLECTION } from '~/forms/names'
import { describeSubmission } from './submission-text'

interface CreateReply {
  statusCode?: number
  responseId?: string
}

/** One filled-in copy of a form. Only the server writes it, by commands. */
export const FormResponseDomainProvider = domainClass(
  {
    className: 'FormResponseDomain',
    collection: FORM_RESPONSE_COLLECTION,
    mixins: ['OrgIdMixin'],
    fields: {
      form: { type: 'string' },
      /** The version whose questions are answered. */
      formVersion: { type: 'string' },
      target: { type: 'DomainLink', nullable: true },
      /** The answers, in the order of that version's questions. */
      fields: json<AnswerEntry[]>({ serializer: serializeResponseFields, hydrator: hydrate }),
      org: { type: 'string' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  ['$injector', '$q', 'FirebaseConnectionService', 'FirebaseQueueService'],
  (Base, { $injector, $q, FirebaseConnectionService, FirebaseQueueService }) => {
    const forms = () => $injector.get('FormDomain')

    const send = buildCommandSender($q, FirebaseConnectionService, FirebaseQueueService)

    class FormResponseDomain extends Base {
      static readonly createFromFormField = createFromFormField
      static readonly validateFieldResult = validateFieldResult

      /** Gives the stored response, and nothing when the server has stored none. */
      static createResponse(response: FormResponseDomain) {
        const { org, form, formVersion, fields } = response
        const target = response.$getLink('target')
        return send<CreateReply | null>(`${FORM_RESPONSE_COLLECTION}/create`, {
          id: getNewId(response),
          orgId: org,
          form,
          formVersion,
          fields: serializeDates(fields),
          target: target.id ? target : null,
        }).then((reply) =>
          reply?.statusCode === 200 && reply.responseId
            ? FormResponseDomain.$get(reply.responseId)
            : undefined,
        )
      }

      /**
       * Gives the server's answer, which may be a refusal. Answers say nothing without their version. By
       * those that were known here the server tells which ones are new, when others have answered since.
       */
      static updateResponse(response: FormResponseDomain) {
        const known = response.$getOriginalValue('fields') as AnswerEntry[] | null
        const update = (changes: object) =>
          send(`${FORM_RESPONSE_COLLECTION}/update`, {
            ...changes,
            id: response.$id,
            formVersion: response.formVersion,
            fields: serializeDates(response.fields),
            known: serializeDates(known),
          })
        // What the server has made of them comes anew when they are stored.
        const isFollowed = response.$unbind()
        const follow = () => {
          if (isFollowed && !response.$isGone()) response.$bind()
        }
        return $q.resolve(writeChanges(response, update).finally(follow))
      }

      getForm() {
        return forms().$get(this.form)
      }

      /**
       * The questions of today with the stored answers of this response; nothing when they can't be had.
       * What is just being saved may still be refused.
       */
      getFields(): angular.IPromise<MergedFields | null> {
        const { form } = this
        const formVersion = this.$getOriginalValue('formVersion') as string
        const fields = this.$getOriginalValue('fields') as AnswerEntry[] | null
        const versions = [
          forms().getVersion(form, formVersion),
          forms().getCurrentVersion(form),
        ] as const
        return $q
          .all(versions)
          .then(([own, current]) => mergeFields(fields, own, current))
          .catch((error) => {
            console.error('failed to merge fields', error)
            return null
          })
      }

      override toString() {
        return describeSubmission(this)
      }
    }
    return FormResponseDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    FormResponseDomain: ServiceOf<typeof FormResponseDomainProvider>
  }
}
