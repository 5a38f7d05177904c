/*
 * Defines the record class for the tasks of one asset in a project. Such a task may link to a
 * template task, and what is shown reads through that link: the template's name comes first, while
 * its description only fills a gap. Names are put together synchronously from what is loaded, so
 * the async form loads the links before it calls the plain one.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { ASSET_TASK_COLLECTION } from '~/tasks/names'
import { buildBody } from './create-body'

/** A task of an asset within a project: its own, or made from one of the project's template. */
export const AssetTaskDomainProvider = domainClass(
  {
    className: 'AssetTaskDomain',
    collection: ASSET_TASK_COLLECTION,
    mixins: [
      'OrgIdMixin',
      'MetricMixin',
      'FeedableMixin',
      'RestMixin',
      'StatusMixin',
      '$$AbstractTask',
    ],
    fields: {
      assetProject: { type: 'Domain', domainClass: 'AssetProjectDomain' },
      task: { type: 'Domain', domainClass: 'TaskDomain', nullable: true },
      /** The asset's id. */
      ast: { type: 'string' },

      dependsOn: {
        type: 'DomainCollection',
        domainClass: 'AssetTaskDomain',
        relationClass: 'TaskDependencyDomain',
      },
      dependedOnBy: { type: 'DomainCollection', domainClass: 'AssetTaskDomain' },
      assetFormRequirements: {
        type: 'DomainCollection',
        domainClass: 'AssetFormRequirementDomain',
        link: 'assetTask',
      },
      assetFileRequirements: {
        type: 'DomainCollection',
        domainClass: 'AssetFileRequirementDomain',
        link: 'assetTask',
      },
    },
  },
  ['$injector'],
  (Base, { $injector }) => {
    class AssetTaskDomain extends Base {
      /** A new task for the template, as this one is. */
      static createTaskFromAssetTask(assetTask: AssetTaskDomain) {
        const { name, description, milestone, assetProject } = assetTask
        // Copies the task's own description, not the template's that getDescription may fall back
        // to. Without an asset project the draft gets a null project.
        return $injector.get('TaskDomain').$factory.create({
          assetSpecific: true,
          name,
          description,
          milestone,
          project: assetProject?.project ?? null,
        })
      }

      create(options?: object) {
        // Read from the link, so the asset project itself need not be loaded.
        const assetProjectId = this.$getLink('assetProject').id
        return this.$create({ ...buildBody(this, options), assetProjectId })
      }

      getDescription() {
        // An empty text counts as none: '' falls through to the template's, then to null.
        return this.description || this.task?.description || null
      }

      toDescriptiveString() {
        return `${this} - ${this.assetProject?.getFullNameSync() ?? ''}`
      }

      /** Waits until all can be named that the name is made of. */
      async toDescriptiveStringAsync() {
        await Promise.all([this.$getDomainLink('assetProject'), this.$getDomainLink('task')])
        // Has to follow the wait above: while assetProject is unset, the optional call is skipped.
        await this.assetProject?.getFullName()
        return this.toDescriptiveString()
      }

      override toString(): string {
        // The task's own name serves only while no template name can be read.
        return this.task?.name ?? this.name
      }
    }
    return AssetTaskDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    AssetTaskDomain: ServiceOf<typeof AssetTaskDomainProvider>
  }
}
