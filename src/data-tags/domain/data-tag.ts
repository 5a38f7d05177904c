/*
 * Defines the tag record and turns each write to it into a command for the server. Creating,
 * updating, linking and unlinking all go through one shared sender, and none of them stores
 * anything on the device by itself. A created tag is read back by the id in the reply, whereas an
 * update sends just the fields that changed.
 */
import type angular from 'angular'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { getId } from '~/core-utilities/links'
import { getNewId } from '~/core-utilities/record-id'
import { DATA_TAG_COLLECTION } from '~/data-tags/names'
import type { ServiceOf } from '~/domain/entities'
import { asLink, type DomainInstance, type DomainLink, domainClass, json } from '~/domain/entities'
import { buildCommandSender } from '~/domain/queue/online-commands'
import { writeChanges } from '~/domain/queue/write-changes'

interface CreateReply {
  statusCode?: number
  dataTagId?: string
}

/**
 * A label that an organization puts on its records. With a form, each record that bears it has answers
 * of its own. Only the server writes tags, by commands.
 */
export const DataTagDomainProvider = domainClass(
  {
    className: 'DataTagDomain',
    collection: DATA_TAG_COLLECTION,
    mixins: ['OrgMixin'],
    fields: {
      name: { type: 'string', blank: false },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      form: { type: 'Domain', domainClass: 'FormDomain', simpleLink: true, nullable: true },
      /** The collections whose records may bear it; without them, all. */
      appliesTo: json<string[]>({ nullable: true, stringify: true }),
      organization: { type: 'DomainLink', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      tagged: { type: 'DomainCollection', domainClass: 'DataTagLinkDomain' },
    },
  },
  ['$q', 'FirebaseConnectionService', 'FirebaseQueueService'],
  (Base, { $q, FirebaseConnectionService, FirebaseQueueService }) => {
    // Shared by all commands of the class. Without a network it rejects and nothing reaches the
    // queue.
    const send = buildCommandSender($q, FirebaseConnectionService, FirebaseQueueService)

    // Reads the organization at each call, so a command carries the one that is current when it is
    // sent. Linking and unlinking differ only in the last part of the command's name.
    const sendTags = (command: 'link' | 'unlink', taggable: DomainLink | null, tags: string[]) =>
      send(`${DATA_TAG_COLLECTION}/${command}`, {
        orgId: getId(getCurrentOrganization()),
        taggable,
        tags,
      })

    class DataTagDomain extends Base {
      /** Gives the stored tag, and nothing when the server has stored none. */
      static create(tag: DataTagDomain): angular.IPromise<DataTagDomain | null | undefined> {
        // These are read as they stand, without validation, so callers have to validate the draft
        // first.
        const { name, description, appliesTo } = tag
        // A null description becomes undefined and is lost in serialising, while a null appliesTo
        // is sent as null. The stored tag is fetched by the id in the reply, not by the one made
        // here. A reply of { statusCode: 500 }, or none, gives undefined; a rejected send stays a
        // rejection.
        return send<CreateReply | null>(`${DATA_TAG_COLLECTION}/create`, {
          id: getNewId(tag),
          name,
          description: description ?? undefined,
          form: tag.$getLink('form').id,
          appliesTo,
          orgId: tag.$getLink('organization').id,
        }).then((reply) =>
          reply?.statusCode === 200 && reply.dataTagId
            ? DataTagDomain.$get(reply.dataTagId)
            : undefined,
        )
      }

      /** Gives the server's answer, which may be a refusal. */
      static update(tag: DataTagDomain) {
        // Drops the server's own fields from the changes. The id is spread last, so no changed
        // field can replace it: a new description alone sends { description, id }.
        const update = ({ createdBy, dateCreated, lastUpdated, ...changes }: object & Accounting) =>
          send(`${DATA_TAG_COLLECTION}/update`, { ...changes, id: tag.$id })
        // Makes an Angular promise of the result, so that callbacks on it run within a digest.
        return $q.resolve(writeChanges(tag, update))
      }

      static tag(taggable: DomainLink | null, tags: string[]) {
        return sendTags('link', taggable, tags)
      }

      /**
       * Sends only the id and the collection of the record, as tag() does with a link that the
       * caller already has.
       */
      static tagInstance(record: DomainInstance, tags: string[]) {
        return sendTags('link', asLink(record), tags)
      }

      static unTag(taggable: DomainLink | null, tags: string[]) {
        return sendTags('unlink', taggable, tags)
      }

      static unTagInstance(record: DomainInstance, tags: string[]) {
        return sendTags('unlink', asLink(record), tags)
      }

      /**
       * Without the fallback a draft that has no name yet would read "undefined" in a text.
       */
      override toString() {
        return this.name ?? ''
      }
    }
    return DataTagDomain
  },
)

/** What the server keeps by itself. */
interface Accounting {
  createdBy?: unknown
  dateCreated?: unknown
  lastUpdated?: unknown
}

declare module '~/platform/services' {
  interface Services {
    DataTagDomain: ServiceOf<typeof DataTagDomainProvider>
  }
}
