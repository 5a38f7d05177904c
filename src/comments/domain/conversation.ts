import type angular from 'angular'
import { getShownId } from '~/app/model/choices'
import { CHAT_CHANNELS, CONVERSATION_COLLECTION } from '~/comments/names'
import { getLinkId } from '~/core-utilities/links'
import { API_BASE } from '~/core-utilities/rest-access'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { LiveValue } from '~/domain/realtime'
import { getDomainInstance, getDomainLink } from '~/domain/redux-utils'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'

interface Target {
  id?: string
  collection?: string
}

interface NamedRecord {
  $update(data: object): void
  getFullName?(): PromiseLike<string>
  /** Where the name is made of those of other records, which may still have to load. */
  toStringAsync?(): PromiseLike<string>
}

interface Comment {
  message: string
  callouts?: object | null
}

/** What a conversation is called: as the record that it is about. */
async function getTargetName(link: Target): Promise<string | null> {
  const target = (await getDomainInstance(link)) as NamedRecord | null
  if (!target) return null
  if (link.collection === ASSET_PROJECT_COLLECTION && target.getFullName)
    return target.getFullName()
  return target.toStringAsync?.() ?? String(target)
}

/** Of a record that need not be of the current organization: there may be none. */
async function findOrganizationId(link: Target) {
  if (link.collection === ORGANIZATION_COLLECTION) return link.id
  const record = (await getDomainInstance(link)) as { org?: string } | null
  return record?.org ?? getLinkId(record, 'organization')
}

const demandId = (id?: string) => {
  if (!id) throw new Error('required a valid commentable ID')
  return id
}

/** The chat of one record, under the id of that record. */
export const ConversationDomainProvider = domainClass(
  {
    className: 'ConversationDomain',
    collection: CONVERSATION_COLLECTION,
    fields: {
      org: { type: 'string' },
      name: { type: 'string', nullable: true },
      target: { type: 'DomainLink', nullable: true },
      latestComment: { type: 'DomainLink', domainClass: 'CommentDomain', nullable: true },
      metadata: { type: 'JSON', nullable: true },
      commentCount: { type: 'number', min: 0, nullable: true },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      comments: { type: 'DomainCollection', domainClass: 'CommentDomain' },
      authors: { type: 'DomainCollection', domainClass: 'PersonDomain' },
      subscribers: { type: 'DomainCollection', domainClass: 'UserDomain' },
    },
  },
  ['$ngRedux', 'FirebaseUtil', 'FirebaseQueueService', 'fetchUtils'],
  (Base, { $ngRedux, FirebaseUtil, FirebaseQueueService, fetchUtils }) => {
    const send = (method: string, payload: object) =>
      sendCommand(FirebaseQueueService, { method, ...payload })
    const linking = new Map<string, Promise<unknown>>()

    return class ConversationDomain extends Base {
      static getCommentCountRef(id: string) {
        return FirebaseUtil.firebaseRef([CONVERSATION_COLLECTION, id, 'commentCount'])
      }

      /** The number of comments as it is now; it ends with the scope. */
      static bindCommentCount(scope: angular.IScope, _name: string, id: string) {
        const count = new LiveValue(ConversationDomain.getCommentCountRef(demandId(id)))
        scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => count.$destroy())
        return count
      }

      static async getCommentCount(id: string) {
        return FirebaseUtil.read<number>([CONVERSATION_COLLECTION, demandId(id), 'commentCount'])
      }

      /** Has the server make the conversation of a record; asked twice, it does so once. */
      static createLinked(id: string, collection: string): Promise<unknown> {
        const known = linking.get(id)
        if (known) return known
        const create = async () => {
          const organization =
            (await findOrganizationId({ id, collection })) ??
            getShownId($ngRedux.getState(), 'organization')
          if (!organization) throw 'No organization selected'
          return send('chat/linked/create', { organization, id, collection })
        }
        const created = create().finally(() => linking.delete(id))
        linking.set(id, created)
        return created
      }

      /** A conversation that the member can read, made where there is none. */
      static async getLinked(id: string, collection: string) {
        const known = await ConversationDomain.$get(id).catch(() => null)
        if (known?.dateCreated) return known
        await ConversationDomain.createLinked(id, collection)
        return ConversationDomain.$get(id)
      }

      /** Brings the name in line with that of the record, which may have been renamed. */
      static async checkName(id: string) {
        const read = <Value>(field: string) =>
          FirebaseUtil.read<Value>([CONVERSATION_COLLECTION, id, field])
        const target = await read<Target>('target')
        if (!target?.id) return undefined
        const [stored, name] = await Promise.all([read<string>('name'), getTargetName(target)])
        if (name === stored) return undefined
        // The device may hold the record as it was called before.
        const record = await FirebaseUtil.read<object>([target.collection ?? '', target.id])
        if (record) ((await getDomainInstance(target)) as NamedRecord | null)?.$update(record)
        const current = record && (await getTargetName(target))
        // Without its record there is nothing to call it by.
        if (!current || current === stored) return undefined
        return fetchUtils.requestWithAuth(`${API_BASE}/${CHAT_CHANNELS}/${id}`, {
          method: 'PATCH',
          body: JSON.stringify({ name: current }),
        })
      }

      static getTargetName = getTargetName

      static post(conversation: string, { message, callouts = null }: Comment) {
        return send('chat/post', { conversation, message, callouts })
      }

      /** What a record of a conversation is about; null when it does not say. */
      static getTarget({ target }: { target?: Target | null }) {
        return target?.id ? getDomainInstance(target) : null
      }

      async getTarget() {
        return getDomainLink(this, 'target')
      }

      post(comment: Comment) {
        return ConversationDomain.post(this.$id, comment)
      }

      override toString() {
        return this.name ?? ''
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    ConversationDomain: ServiceOf<typeof ConversationDomainProvider>
  }
}
