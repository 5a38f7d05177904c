/*
 * Defines the project record: its fields and linked collections, and the commands that act on it.
 * Most commands go through one helper to the Firebase queue, and those on members exist twice, as
 * a static method that takes a project id and as an instance method that passes its own. What a
 * project shares with an asset lives in a separate record, found by an id joined from both, so
 * adding, reading and removing an asset all depend on that id being built in the same way.
 */
import {
  constructAssetProjectId,
  deconstructAssetId,
  deconstructProjectId,
} from '~/app/model/asset-project-id'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { PROJECT_CLASS_NAME, PROJECT_COLLECTION } from '~/projects/names'
import { workStatusFields } from './work-status'

/**
 * Passed on so that code working with project records can import the id helpers from here as well.
 */
export { constructAssetProjectId, deconstructAssetId, deconstructProjectId }

/** The name of a record of either kind. */
export const toStringStatic = (project?: { name?: string } | null) =>
  project ? project.name : null

/** A body of planned work in one organization, with tasks of its own and assets to work on. */
export const ProjectDomainProvider = domainClass(
  {
    className: PROJECT_CLASS_NAME,
    collection: PROJECT_COLLECTION,
    mixins: ['OrgMixin', 'MetricMixin', 'FeedableMixin', 'RestMixin', 'StatusMixin'],
    fields: {
      name: { type: 'string', blank: false },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      isPrivate: { type: 'boolean', nullable: true, defaultValue: false },
      ...workStatusFields,
      locationOrientation: {
        type: 'string',
        inList: ['none', 'single', 'many'],
        defaultValue: 'many',
      },
      organization: { type: 'Domain', domainClass: 'OrganizationDomain' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },

      // While it overrides them, the numbers here take the place of each member's own settings.
      overrideCameraSettings: { type: 'boolean', nullable: true },
      cameraResolution: { type: 'number', nullable: true },
      jpgQuality: { type: 'number', nullable: true },
      vidQuality: { type: 'number', nullable: true },

      conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },

      members: { type: 'DomainCollection', domainClass: 'UserDomain' },
      membersPersonnel: { type: 'DomainCollection', domainClass: 'PersonDomain' },
      membersTeams: { type: 'DomainCollection', domainClass: 'TeamDomain' },
      tasks: { type: 'DomainCollection', domainClass: 'TaskDomain', link: 'project' },
      privateTasks: {
        type: 'DomainCollection',
        domainClass: 'TaskDomain',
        link: 'project',
        onlyWhen: 'isPrivate',
      },
      milestones: { type: 'DomainCollection', domainClass: 'MilestoneDomain', link: 'project' },
      assetProjects: {
        type: 'DomainCollection',
        domainClass: 'AssetProjectDomain',
        link: 'project',
      },
    },
  },
  ['$injector', '$q', 'FirebaseQueueService'],
  (Base, { $injector, $q, FirebaseQueueService }) => {
    // Looked up at each use and not listed among the dependencies, so building this class does not
    // need the other service. Angular throws when two services require each other while being
    // built.
    const assetProjects = () => $injector.get('AssetProjectDomain')
    // The method is written after the payload, so a payload with a key of that name cannot replace
    // the command.
    const send = <Reply>(command: string, payload: object) =>
      sendCommand<Reply>(FirebaseQueueService, { ...payload, method: command })

    return class ProjectDomain extends Base {
      static readonly fallbackIdProperty = 'projectId'
      static readonly createFallbackMethod = 'projects/create'
      static readonly updateFallbackMethod = 'projects/update'
      static readonly updateStatusFallbackMethod = 'projects/status/update'

      /**
       * These put the plain helpers on the injected service, for callers that have it at hand and
       * do not import this module.
       */
      static readonly constructAssetProjectId = constructAssetProjectId
      static readonly deconstructAssetId = deconstructAssetId
      static readonly deconstructProjectId = deconstructProjectId
      static readonly toStringStatic = toStringStatic

      static clone(sourceProjectId: string, targetProjectId: string) {
        return send('clone_project', { sourceProjectId, targetProjectId })
      }

      /**
       * The profile and the project are given by id, so no record has to be loaded for this.
       */
      static changePersonRole(project: string, targetProfile: string, role: string) {
        return send('projects/members/change-person', { project, targetProfile, role })
      }

      static changeTeamRole(project: string, targetTeam: string, role: string) {
        return send('projects/members/change-team', { project, targetTeam, role })
      }

      static removePersonRole(project: string, targetProfile: string) {
        return send('projects/members/remove-person', { project, targetProfile })
      }

      static removeTeamRole(project: string, targetTeam: string) {
        return send('projects/members/remove-team', { project, targetTeam })
      }

      /**
       * Only these properties and the organization's id are handed on. A new field that should
       * count at creation has to be added here too, besides the list of fields.
       */
      create() {
        const { name, description, isPrivate, locationOrientation } = this
        const orgId = this.$getLink('organization').id
        return this.$create({ name, description, isPrivate, locationOrientation, orgId })
      }

      /**
       * For project p1 and asset a10 this reads the record a10p1.
       */
      getAssetProject(assetId: string) {
        return assetProjects().$get(constructAssetProjectId(this.$id, assetId))
      }

      /** The asset gets its tasks from the project's template. */
      addAsset(assetId: string) {
        // The record is read only after the command has been answered, because it is the command
        // that brings it about. The reply itself is not used, and a failed command skips the read
        // and rejects the result.
        return send('projects/assets/add', {
          orgId: this.$getLink('organization').id,
          assetId,
          projectId: this.$id,
          copyTasks: true,
        }).then(() => this.getAssetProject(assetId))
      }

      /**
       * The commands are all sent at once, and the records come back in the order of the ids. If
       * one fails, the whole result rejects at once while the others still run, so some assets may
       * have joined. An empty list resolves to an empty array.
       */
      addAssets(assetIds: readonly string[]) {
        return $q.all(assetIds.map((id) => this.addAsset(id)))
      }

      /**
       * Removes the record that joins the two, addressed by the same id as in getAssetProject; the
       * project needs no change of its own here.
       */
      removeAsset(assetId: string) {
        return assetProjects().$remove(constructAssetProjectId(this.$id, assetId))
      }

      /**
       * As with addAssets, one failure rejects the result but does not bring back the assets
       * already removed.
       */
      removeAssets(assetIds: readonly string[]) {
        return $q.all(assetIds.map((id) => this.removeAsset(id)))
      }

      /**
       * A static and an instance method can share a name, so this one has to go through the class
       * to reach the command.
       */
      changePersonRole(personId: string, role: string) {
        return ProjectDomain.changePersonRole(this.$id, personId, role)
      }

      changeTeamRole(teamId: string, role: string) {
        return ProjectDomain.changeTeamRole(this.$id, teamId, role)
      }

      removePersonRole(personId: string) {
        return ProjectDomain.removePersonRole(this.$id, personId)
      }

      removeTeamRole(teamId: string) {
        return ProjectDomain.removeTeamRole(this.$id, teamId)
      }

      /**
       * Makes String(project) give the name, so a project can be put straight into a text.
       */
      override toString() {
        return this.name
      }
    }
  },
)

/**
 * Merges the service into the shared interface, which gives a lookup by this name its type. It
 * exists for the compiler alone: the key has to match the name under which the provider is
 * registered with Angular.
 */
declare module '~/platform/services' {
  interface Services {
    ProjectDomain: ServiceOf<typeof ProjectDomainProvider>
  }
}
