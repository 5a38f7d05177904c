/*
 * Defines the requirement for files that hangs on a project's task, and the ways to change it,
 * create it and pass it on to assets. Creation sends a body from buildBody, while passing it on
 * puts a command in a queue. Both find the task through the record's link, so that link has to be
 * set first.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { FILE_REQUIREMENT_COLLECTION } from '~/requirements/names'
import { buildBody } from './create-body'

/** Files that a task of a project, or of its template, asks for. */
export const FileRequirementDomainProvider = domainClass(
  {
    className: 'FileRequirementDomain',
    collection: FILE_REQUIREMENT_COLLECTION,
    mixins: [
      'OrgIdMixin',
      'FeedableMixin',
      'RestMixin',
      '$$AbstractRequirement',
      '$$AbstractFileRequirement',
    ],
    fields: {
      task: { type: 'Domain', domainClass: 'TaskDomain' },
      assetFileRequirements: {
        type: 'DomainCollection',
        domainClass: 'AssetFileRequirementDomain',
        link: 'requirement',
      },
    },
  },
  ['FirebaseQueueService', 'restUtils'],
  (Base, { FirebaseQueueService, restUtils }) => {
    class FileRequirementDomain extends Base {
      /** Changes fields of a record by its id. */
      static readonly update = restUtils.updateStatic(FILE_REQUIREMENT_COLLECTION)

      /** Gives a requirement of the template to all assets of its project. */
      static propagateRequirementToAssets(requirement: FileRequirementDomain) {
        // Sends ids only, so the requirement must already be stored; the type tells the receiver
        // which kind the id belongs to.
        return sendCommand(FirebaseQueueService, {
          method: 'project/assets/requirements/propagate',
          taskId: requirement.$getLink('task').id,
          requirementId: requirement.$id,
          requirementType: 'file',
        })
      }

      /**
       * The task's id goes in as the place and the task itself supplies the project's id. Left
       * out, the options are sent as null.
       */
      create(options?: object) {
        const taskId = this.$getLink('task').id
        return this.$create(buildBody(this, { taskId }, this.task, options))
      }
    }
    return FileRequirementDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    FileRequirementDomain: ServiceOf<typeof FileRequirementDomainProvider>
  }
}
