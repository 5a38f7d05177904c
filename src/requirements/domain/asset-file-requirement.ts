/*
 * Defines the file requirement that belongs to an asset's task, built on the shared requirement
 * mixins. It may point to a template requirement, whose name and description then stand in the
 * texts shown for it. `create` sends a new one to its asset task, and
 * `createRequirementFromAssetRequirement` goes the other way and makes a template requirement out
 * of it.
 */
import { getLinkId } from '~/core-utilities/links'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { ASSET_FILE_REQUIREMENT_COLLECTION } from '~/requirements/names'
import { buildBody } from './create-body'

/** Files that the task of one asset asks for: its own, or made from a requirement of the template. */
export const AssetFileRequirementDomainProvider = domainClass(
  {
    className: 'AssetFileRequirementDomain',
    collection: ASSET_FILE_REQUIREMENT_COLLECTION,
    mixins: [
      'OrgIdMixin',
      'FeedableMixin',
      'RestMixin',
      '$$AbstractRequirement',
      '$$AbstractFileRequirement',
    ],
    fields: {
      assetTask: { type: 'Domain', domainClass: 'AssetTaskDomain' },
      requirement: { type: 'Domain', domainClass: 'FileRequirementDomain', nullable: true },
      task: { type: 'Domain', domainClass: 'TaskDomain', nullable: true },
      /** The asset's id. */
      ast: { type: 'string' },
    },
  },
  ['$injector', 'restUtils'],
  (Base, { $injector, restUtils }) => {
    class AssetFileRequirementDomain extends Base {
      /** Changes fields of a record by its id. */
      static readonly update = restUtils.updateStatic(ASSET_FILE_REQUIREMENT_COLLECTION)

      /** A new requirement for the template, as this one is. */
      static createRequirementFromAssetRequirement(requirement: AssetFileRequirementDomain) {
        // Only these fields go over; status, files and conversation stay with the asset's
        // requirement.
        const { name, description, minimumFileCount, maximumFileCount, countIsEnforced, prj } =
          requirement
        // Looked up at the call, so the other class need not exist when this one is built.
        return $injector.get('FileRequirementDomain').$factory.create({
          name,
          description,
          minimumFileCount,
          maximumFileCount,
          countIsEnforced,
          prj,
          task: requirement.assetTask?.task ?? null,
        })
      }

      create(options?: object) {
        const { assetTask } = this
        // The asset task's id comes from the link, while the template task's id needs the asset
        // task itself and is null without it.
        const place = {
          assetTaskId: this.$getLink('assetTask').id,
          taskId: assetTask ? getLinkId(assetTask, 'task') : null,
        }
        return this.$create(buildBody(this, place, assetTask, options))
      }

      /**
       * Its own text wins. An empty one counts as none and gives way to the template's, and null
       * is the last resort.
       */
      getDescription() {
        return this.description || this.requirement?.description || null
      }

      /**
       * Here the template's name wins over its own, the other way round from the description.
       * `$getName` builds on this, so numbered file names follow the template too.
       */
      override toString(): string {
        return this.requirement?.name ?? this.name
      }
    }
    return AssetFileRequirementDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    AssetFileRequirementDomain: ServiceOf<typeof AssetFileRequirementDomainProvider>
  }
}
