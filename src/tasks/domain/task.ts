/*
 * Defines the record class for tasks that belong to a project, with one flag, assetSpecific,
 * telling template tasks from the project's own. Creation sends the shared body plus that flag.
 * The static methods sort lists by the flag and ask the server, through the command queue service,
 * to hand a template task on to the assets.
 */
import { domainClass, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { TASK_COLLECTION } from '~/tasks/names'
import { TASK_TYPE, type TaskType } from '~/tasks/task-type'
import { buildBody } from './create-body'

/** A task of a project, or of the template from which its assets get theirs. */
export const TaskDomainProvider = domainClass(
  {
    className: 'TaskDomain',
    collection: TASK_COLLECTION,
    mixins: [
      'OrgIdMixin',
      'MetricMixin',
      'FeedableMixin',
      'RestMixin',
      'StatusMixin',
      '$$AbstractTask',
    ],
    fields: {
      assetSpecific: { type: 'boolean', defaultValue: false },

      dependsOn: {
        type: 'DomainCollection',
        domainClass: 'TaskDomain',
        relationClass: 'TaskDependencyDomain',
      },
      dependedOnBy: { type: 'DomainCollection', domainClass: 'TaskDomain' },
      assetTasks: { type: 'DomainCollection', domainClass: 'AssetTaskDomain', link: 'task' },
      formRequirements: {
        type: 'DomainCollection',
        domainClass: 'FormRequirementDomain',
        link: 'task',
      },
      fileRequirements: {
        type: 'DomainCollection',
        domainClass: 'FileRequirementDomain',
        link: 'task',
      },
    },
  },
  ['FirebaseQueueService'],
  (Base, { FirebaseQueueService }) => {
    class TaskDomain extends Base {
      static filterByTaskType(taskType: TaskType) {
        // Only PROJECT_SITE asks for template tasks; every other type gets those without the flag.
        const isWanted = taskType === TASK_TYPE.PROJECT_SITE
        // Empty entries are dropped, and a missing flag counts as false. The cast is needed
        // because this filter callback does not narrow the type.
        return <Task extends { assetSpecific?: boolean }>(tasks: (Task | null | undefined)[]) =>
          tasks.filter((task) => task && Boolean(task.assetSpecific) === isWanted) as Task[]
      }

      /** Gives a task of the template to all assets of its project. */
      static propagateTaskToAssets(task: TaskDomain) {
        // Only ids are sent, so the project need not be loaded; the task needs its $id, and so
        // must have been created before.
        return sendCommand(FirebaseQueueService, {
          method: 'project/assets/tasks/propagate',
          orgId: task.org,
          projectId: task.$getLink('project').id,
          taskId: task.$id,
        }).catch((error) => {
          // Logged and thrown again, so the caller still gets the rejection and has to handle it.
          console.warn('TaskDomain: failed to add task to all assets.', error)
          throw error
        })
      }

      create(options?: object) {
        // The shared body does not carry the flag; without it here, the request would not say that
        // a task is for the template.
        return this.$create({ ...buildBody(this, options), assetSpecific: this.assetSpecific })
      }

      toDescriptiveString() {
        // A project that is not there leaves the end empty, as in 'Pump - '.
        return `${this} - ${this.project ?? ''}`
      }

      /** Waits until its project can be named. */
      toDescriptiveStringAsync() {
        // The text is built after the wait, because the synchronous method takes the project as it
        // is at that moment.
        return this.$getDomainLink('project').then(() => this.toDescriptiveString())
      }
    }
    return TaskDomain
  },
)

declare module '~/platform/services' {
  interface Services {
    TaskDomain: ServiceOf<typeof TaskDomainProvider>
  }
}
