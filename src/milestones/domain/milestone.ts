/*
 * Defines the milestone entity on the shared class builder, and a filter that splits a project's
 * milestones by the kind of task they group. The filter and the placeholder also hang on the class
 * as statics, so code that gets the class by injection reaches them without an import.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { MILESTONE_CLASS_NAME, MILESTONE_COLLECTION } from '~/milestones/names'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import { TaskType } from '~/tasks/task-type'

/**
 * An id may map to null or undefined; the filter drops such entries. With `a: { assetSpecific:
 * true }`, `b: {}` and `c: null`, PROJECT keeps only `b`, and another task type keeps only `a`.
 */
type MilestonesById<Milestone> = Record<string, Milestone | null | undefined>

/** Of all milestones of a project, those that group tasks of the kind. */
export const filterMilestoneListByTaskType =
  (taskType: TaskType) =>
  <Milestone extends { assetSpecific?: boolean }>(milestones: MilestonesById<Milestone>) =>
    Object.fromEntries(
      Object.entries(milestones).filter(
        (entry): entry is [string, Milestone] =>
          Boolean(entry[1]) && Boolean(entry[1]?.assetSpecific) === (taskType !== TaskType.PROJECT),
      ),
    )

/** A milestone groups tasks: a project's own, or those of its template and its assets. */
export const MilestoneDomainProvider = domainClass(
  {
    className: MILESTONE_CLASS_NAME,
    collection: MILESTONE_COLLECTION,
    mixins: ['OrgIdMixin', 'RestMixin'],
    fields: {
      name: { type: 'string', blank: false },
      description: { type: 'string', nullable: true, widget: 'textarea' },
      assetSpecific: { type: 'boolean', defaultValue: false },
      project: { type: 'Domain', domainClass: 'ProjectDomain' },
      org: { type: 'string' },
      createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },

      members: { type: 'DomainCollection', domainClass: 'UserDomain' },
      tasks: { type: 'DomainCollection', domainClass: 'TaskDomain', link: 'milestone' },
      assetTasks: { type: 'DomainCollection', domainClass: 'AssetTaskDomain', link: 'milestone' },
    },
  },
  [],
  (Base) =>
    class MilestoneDomain extends Base {
      static readonly fallbackIdProperty = 'milestoneId'
      static readonly createFallbackMethod = 'milestones/create'
      static readonly updateFallbackMethod = 'milestones/update'
      static readonly PLACEHOLDER_MILESTONE = PLACEHOLDER_MILESTONE
      static readonly filterMilestoneListByTaskType = filterMilestoneListByTaskType

      /**
       * Sends the project as the bare id of its link and `org` under the name `orgId`. The project
       * has to be set before the call, as its id is read without a check.
       */
      create() {
        const { name, description, org: orgId, assetSpecific } = this
        const projectId = this.$getLink('project').id
        return this.$create({ name, description, orgId, projectId, assetSpecific })
      }

      override toString() {
        return this.name
      }

      toDescriptiveString() {
        // Without a project the dash stays: the name `Roof` gives `Roof - `.
        return `${this} - ${this.project ?? ''}`
      }

      /** Waits until its project can be named. */
      toDescriptiveStringAsync() {
        // The promise's value is not used: the text is built from `this.project` once the link has
        // resolved.
        return this.$getDomainLink('project').then(() => this.toDescriptiveString())
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    MilestoneDomain: ServiceOf<typeof MilestoneDomainProvider>
  }
}
