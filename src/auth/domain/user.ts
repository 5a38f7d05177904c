/*
 * Defines the record class of a user together with the actions on an account. Static methods take
 * a user id, and the instance methods of the same name call them with the record's own id. Push
 * token changes leave as commands on the queue, read marks and comment counts go to the database,
 * and the switch for mail is an HTTP request. Person records come from another class that is
 * looked up at the time of the call.
 */
import { USER_CLASS_NAME, USER_COLLECTION } from '~/auth/names'
import { getDeviceType } from '~/core-utilities/device-services'
import { apiUrl } from '~/core-utilities/rest-access'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'

/** What the push registration hands out, in the forms of its versions. */
export type PushToken = string | { token?: string; _token?: string }

/** The same for both commands, or a token once added could never be removed. */
const describeDevice = (given: PushToken) => ({
  token: typeof given === 'string' ? given : given.token || given._token,
  device: getDeviceType(),
})

/** The record of one account. */
export const UserDomainProvider = domainClass(
  {
    className: USER_CLASS_NAME,
    collection: USER_COLLECTION,
    mixins: ['MetricMixin'],
    fields: {
      provider: { type: 'string' },
      displayName: { type: 'string' },
      email: { type: 'string' },
      contactData: { type: 'DomainLink', domainClass: 'PersonDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
      preferences: { type: 'LinkedDocument', domainClass: 'UserPreferenceDomain' },

      // For each organization, the project and the asset chosen last.
      appState: { type: 'DomainCollection', domainClass: 'OrganizationDomain' },
      organizations: { type: 'DomainCollection', domainClass: 'OrganizationDomain' },
      projects: { type: 'DomainCollection', domainClass: 'ProjectDomain' },
      assetProjects: { type: 'DomainCollection', domainClass: 'AssetProjectDomain' },
      milestones: { type: 'DomainCollection', domainClass: 'MilestoneDomain' },
      invites: { type: 'DomainCollection', domainClass: 'UserInviteDomain', link: 'user' },
      priorities: { type: 'DomainCollection', domainClass: 'UserPinDomain', link: 'user' },
      conversations: { type: 'DomainCollection', domainClass: 'ConversationDomain' },
      feed: { type: 'DomainCollection', domainClass: 'ActivityFeedDomain', link: 'feedable' },
      privateProjects: { type: 'DomainCollection', domainClass: 'ProjectDomain' },
      privateTasks: { type: 'DomainCollection', domainClass: 'TaskDomain' },
      privateAssetTasks: { type: 'DomainCollection', domainClass: 'AssetTaskDomain' },
      conversationsSubscriptions: { type: 'DomainCollection', domainClass: 'ConversationDomain' },

      conversationMetrics: {
        type: 'DomainCollection',
        domainClass: 'ConversationDomain',
        relationClass: 'UserConversationMetricsDomain',
      },
      projectsMetrics: {
        type: 'DomainCollection',
        domainClass: 'ProjectDomain',
        relationClass: 'UserProjectMetricsDomain',
      },
      assetProjectsMetrics: {
        type: 'DomainCollection',
        domainClass: 'AssetProjectDomain',
        relationClass: 'UserProjectMetricsDomain',
      },
      tasksMetrics: {
        type: 'DomainCollection',
        domainClass: 'TaskDomain',
        relationClass: 'UserTaskMetricsDomain',
      },
      assetTasksMetrics: {
        type: 'DomainCollection',
        domainClass: 'AssetTaskDomain',
        relationClass: 'UserTaskMetricsDomain',
      },
      fileRequirementsMetrics: {
        type: 'DomainCollection',
        domainClass: 'FileRequirementDomain',
        relationClass: 'UserFileRequirementMetricsDomain',
      },
      assetFileRequirementsMetrics: {
        type: 'DomainCollection',
        domainClass: 'AssetFileRequirementDomain',
        relationClass: 'UserFileRequirementMetricsDomain',
      },
      fileAssetMetrics: {
        type: 'DomainCollection',
        domainClass: 'FileAssetDomain',
        relationClass: 'UserConversationMetricsDomain',
      },
    },
  },
  ['$injector', 'FirebaseQueueService', 'FirebaseUtil', 'fetchUtils'],
  (Base, { $injector, FirebaseQueueService, FirebaseUtil, fetchUtils }) => {
    // Looked up at each call instead of being injected, so building this class does not need
    // PersonDomain. If the two classes injected each other, AngularJS would stop with a circular
    // dependency error.
    const people = () => $injector.get('PersonDomain')
    // Puts a command about notifications on the queue in the name of the user. The method is set
    // after the payload is spread, so a payload cannot replace it. Removing a web push token sends
    // { endpoint, method: 'users/notifications/web-push/tokens/remove' }.
    const notify = (userId: string, command: string, payload: object) =>
      sendCommand(
        FirebaseQueueService,
        { ...payload, method: `users/notifications/${command}` },
        userId,
      )
    // Sets one flag below the user's metrics: for 'u1' and 'latestPriority' the path is
    // users-metrics/u1/data/latestPriority/isRead. The first part is derived from USER_COLLECTION,
    // so renaming that collection moves this path too.
    const markRead = (userId: string, entry: string) =>
      FirebaseUtil.set([`${USER_COLLECTION}-metrics`, userId, 'data', entry, 'isRead'], true)

    // The static methods reach each other by class name and not through this, so they also work
    // when passed on as plain functions.
    return class UserDomain extends Base {
      /** The user's person record in an organization. */
      static getOrganizationProfile(userId: string, orgId: string) {
        return people().getOrganizationProfile(userId, orgId)
      }

      /**
       * Points at the number of comments read in one conversation, as in
       * users-meta/u1/links/conversation-metrics/c1/readComments. It gives a reference and not the
       * number, so the caller decides whether to read, watch or write it.
       */
      static getCommentsRef(userId: string, conversationId: string) {
        return Base.$getConversationMetricsRelationRef(userId, conversationId).child('readComments')
      }

      /**
       * A second name for getCommentsRef with the same result, so a change there reaches the
       * callers of both.
       */
      static getCommentzReadCountRef(userId: string, conversationId: string) {
        return UserDomain.getCommentsRef(userId, conversationId)
      }

      /**
       * Acts on the conversation's whole metrics entry, not just on the readComments child that
       * getCommentsRef points at.
       */
      static removeCommentsRef(userId: string, conversationId: string) {
        return Base.$removeFromConversationMetrics(userId, conversationId)
      }

      /**
       * Marks the entry as read and does not change which conversation is the latest.
       */
      static updateLatestConversation(userId: string) {
        return markRead(userId, 'latestConversation')
      }

      static updateLatestPriority(userId: string) {
        return markRead(userId, 'latestPriority')
      }

      /**
       * Sends the token with the type of the device. A plain string is sent as it is; of { token:
       * 'new', _token: 'old' } the 'new' is sent, and _token counts only when token is missing.
       */
      static addPushToken(userId: string, given: PushToken) {
        return notify(userId, 'mobile-push/tokens/add', describeDevice(given))
      }

      /**
       * Describes the device in the same way as addPushToken does, so that the command names the
       * token that was added.
       */
      static removePushToken(userId: string, given: PushToken) {
        return notify(userId, 'mobile-push/tokens/remove', describeDevice(given))
      }

      /** Takes the browser's subscription as JSON text. */
      static addWebPushToken(userId: string, subscription: string) {
        // The text is passed on unparsed, and unlike the mobile commands this one says nothing of
        // the device type.
        return notify(userId, 'web-push/tokens/add', { subscription })
      }

      /**
       * The endpoint is enough here, since it identifies a web push subscription; the JSON text
       * given to addWebPushToken is not needed again.
       */
      static removeWebPushToken(userId: string, endpoint: string) {
        return notify(userId, 'web-push/tokens/remove', { endpoint })
      }

      /**
       * An instance method that shares its name with a static one adds nothing but this.$id. A
       * change in behaviour therefore belongs in the static method, where callers that have only
       * an id get it as well.
       */
      getOrganizationProfile(orgId: string) {
        return UserDomain.getOrganizationProfile(this.$id, orgId)
      }

      /** The user's own person record, which has the same id. */
      getProfile() {
        return people().$get(this.$id)
      }

      /**
       * Gives true when the user has an entry for the organization. A missing entry and a failed
       * read both give false, so the promise does not reject when the read does, and false alone
       * does not prove that the entry is absent.
       */
      isMemberOfOrg(orgId: string) {
        return this.$getOrganizationsRelation(orgId).then(Boolean, () => false)
      }

      removeCommentsRef(conversationId: string) {
        return UserDomain.removeCommentsRef(this.$id, conversationId)
      }

      updateLatestConversation() {
        return UserDomain.updateLatestConversation(this.$id)
      }

      updateLatestPriority() {
        return UserDomain.updateLatestPriority(this.$id)
      }

      addPushToken(token: PushToken) {
        return UserDomain.addPushToken(this.$id, token)
      }

      removePushToken(token: PushToken) {
        return UserDomain.removePushToken(this.$id, token)
      }

      addWebPushToken(subscription: string) {
        return UserDomain.addWebPushToken(this.$id, subscription)
      }

      removeWebPushToken(endpoint: string) {
        return UserDomain.removeWebPushToken(this.$id, endpoint)
      }

      /**
       * Switches mail on with PUT and off with DELETE at one address, without a body; for 'u1' it
       * ends in /api/users/u1/notifications/email. The caller gets the promise of the request, so
       * handling a failure is up to the caller.
       */
      updateEmailNotifications(enable: boolean) {
        const url = apiUrl(USER_COLLECTION, this.$id, 'notifications', 'email')
        return fetchUtils.requestWithAuth(url, { method: enable ? 'PUT' : 'DELETE' })
      }

      override toString() {
        return this.displayName
      }
    }
  },
)

/**
 * Gives the injected class its type. The key has to match the name under which the provider is
 * registered, or lookups by that name lose their type.
 */
declare module '~/platform/services' {
  interface Services {
    UserDomain: ServiceOf<typeof UserDomainProvider>
  }
}
