/*
 * Gives the kinds of tasks their shared fields, role changes, pins, status checks and scheduling,
 * as a mixin over a base class. The collection name of that base decides the command names, the
 * request paths and which permission function applies. Role methods of an instance pass its id to
 * the static ones, which put a command on the queue. Scheduling first works out what differs from
 * the task, rejects when nothing does, and otherwise sends a request whose success drops the local
 * edits.
 */
import type angular from 'angular'
import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { getId } from '~/core-utilities/links'
import { apiUrl } from '~/core-utilities/rest-access'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { domainMixin, type ServiceOf } from '~/domain/entities'
import { sendCommand } from '~/domain/queue/send-command'
import { getScheduleStatus, type ScheduledTask } from '~/tasks/schedule-status'
import { getTaskDate, getTaskUseTime } from '~/tasks/task-dates'
import {
  findTraits,
  getAssetStatusPermission,
  getStatusPermission,
  isOver,
  TASK_STATUSES,
} from '~/tasks/task-status'
import {
  findOverrides,
  findScheduleChanges,
  type ScheduleChange,
  type ScheduleOverride,
} from './schedule-changes'

/** What tasks ask the class of the members' pins. */
interface Pins {
  constructId(user: unknown, target: unknown): string
  getPin(targetId: string): angular.IPromise<{ isPinned(): boolean } | null>
}

const isEmpty = (changes: object) => Object.keys(changes).length === 0

/** What tasks of all kinds have in common. */
export const AbstractTaskProvider = domainMixin(
  {
    name: { type: 'string', blank: false },
    description: { type: 'string', nullable: true, widget: 'textarea' },
    isPrivate: { type: 'boolean', defaultValue: false },
    // Written by the server alone, with the status.
    submittedOn: { type: 'Date', nullable: true },
    submittedBy: { type: 'string', nullable: true },
    approvedOn: { type: 'Date', nullable: true },
    approvedBy: { type: 'string', nullable: true },
    cancelledOn: { type: 'Date', nullable: true },
    cancelledBy: { type: 'string', nullable: true },

    scheduled: { type: 'Date', nullable: true, defaultValue: null },
    scheduledBy: { type: 'DomainLink', domainClass: 'PersonDomain', nullable: true },
    useTime: { type: 'boolean', defaultValue: false },
    /** In minutes. */
    duration: { type: 'number', nullable: true },
    status: {
      type: 'string',
      inList: TASK_STATUSES,
      defaultValue: 'pending',
    },
    assignedTo: { type: 'Domain', nullable: true },
    milestone: { type: 'Domain', domainClass: 'MilestoneDomain', nullable: true },
    project: { type: 'Domain', domainClass: 'ProjectDomain' },
    org: { type: 'string' },
    createdBy: { type: 'DomainLink', domainClass: 'UserDomain', nullable: true },
    dateCreated: { type: 'Date' },
    lastUpdated: { type: 'Date' },
    conversation: { type: 'LinkedDocument', domainClass: 'ConversationDomain' },

    priorities: { type: 'DomainCollection', domainClass: 'UserPinDomain', link: 'target' },
    approvalBy: {
      type: 'DomainCollection',
      domainClass: 'PersonDomain',
      relationClass: 'TaskApprovalDomain',
    },
    approvalByTeams: { type: 'DomainCollection', domainClass: 'TeamDomain' },
    members: { type: 'DomainCollection', domainClass: 'UserDomain' },
    membersPersonnel: { type: 'DomainCollection', domainClass: 'PersonDomain' },
    membersTeams: { type: 'DomainCollection', domainClass: 'TeamDomain' },
  },
  ['$injector', '$q', 'FirebaseQueueService', 'restUtils'],
  (Base, { $injector, $q, FirebaseQueueService, restUtils }) => {
    const { COLLECTION } = Base
    // The name of the collection alone tells the two kinds apart, so renaming one can switch its
    // permission rules.
    const isOfAsset = COLLECTION.includes('asset')
    // Looked up at each call instead of being injected with the other services, so the pin class
    // is not needed while this class is being defined.
    const pins = () => $injector.get<Pins>('UserPinDomain')
    // The method comes after the payload, so a payload field of that name cannot replace it.
    const send = (command: string, payload: object) =>
      sendCommand(FirebaseQueueService, { ...payload, method: `${COLLECTION}/${command}` })

    // Old records may hold an empty flag.
    Base.$doBeforeValidation((task: InstanceType<typeof Base>) => {
      // Only null and undefined are replaced; a flag that is true stays true. The field is not
      // declared nullable, hence the step before validation.
      task.useTime ??= false
    })

    return class AbstractTask extends Base {
      static readonly fallbackIdProperty = 'taskId'
      static readonly createFallbackMethod = `${COLLECTION}/create`
      static readonly updateFallbackMethod = `${COLLECTION}/update`
      static readonly updateStatusFallbackMethod = `${COLLECTION}/status/update`

      static readonly getTaskDate = getTaskDate
      static readonly getTaskUseTime = getTaskUseTime
      static readonly getScheduleStatus = getScheduleStatus
      static readonly getStatusPermission = isOfAsset
        ? getAssetStatusPermission
        : getStatusPermission

      /** Changes fields of a record by its id. */
      static readonly update = restUtils.updateStatic(COLLECTION)

      /**
       * The static forms need nothing but ids, so a role can be changed without having the task's
       * record at hand.
       */
      static changePersonRole(task: string, targetProfile: string, role: string) {
        return send('members/change-person', { task, targetProfile, role })
      }

      static changeTeamRole(task: string, targetTeam: string, role: string) {
        return send('members/change-team', { task, targetTeam, role })
      }

      static removePersonRole(task: string, targetProfile: string) {
        return send('members/remove-person', { task, targetProfile })
      }

      static removeTeamRole(task: string, targetTeam: string) {
        return send('members/remove-team', { task, targetTeam })
      }

      static getPinId(task: unknown) {
        // The signed-in member is part of the id, which makes the pin personal.
        return pins().constructId(getSignedInUserId(), getId(task))
      }

      /** The member's own pin of a task; null when there is none. */
      static getPin(task: unknown) {
        return pins().getPin(String(getId(task)))
      }

      changePersonRole(personId: string, role: string) {
        return AbstractTask.changePersonRole(this.$id, personId, role)
      }

      changeTeamRole(teamId: string, role: string) {
        return AbstractTask.changeTeamRole(this.$id, teamId, role)
      }

      removePersonRole(personId: string) {
        return AbstractTask.removePersonRole(this.$id, personId)
      }

      removeTeamRole(teamId: string) {
        return AbstractTask.removeTeamRole(this.$id, teamId)
      }

      getPin() {
        return AbstractTask.getPin(this)
      }

      isPinned() {
        // A task without a pin counts as not pinned.
        return this.getPin().then((pin) => pin?.isPinned() ?? false)
      }

      getScheduleStatus() {
        return getScheduleStatus(this as ScheduledTask)
      }

      isCompleteSync() {
        return Boolean(findTraits(this.status).isDone)
      }

      isComplete() {
        // The answer is known at once; the promise serves callers that expect one.
        return $q.resolve(this.isCompleteSync())
      }

      /** Whether nothing is left to do. */
      canSweep() {
        return isOver(this.status)
      }

      /**
       * Plans the task anew, and drops all local edits. The duration is a field like others; it is saved
       * first, because the server takes only the rest as a schedule.
       */
      updateSchedule(schedule: ScheduleChange): angular.IPromise<unknown> {
        const { duration, comment } = schedule
        // Worked out before the duration is saved, and kept for the request that follows that
        // save.
        const changes = findScheduleChanges(this, schedule)
        // Undefined means that the caller leaves the duration alone, null that it is to be empty.
        // The comparison uses the original value because the form writes into the task itself:
        // with 60 stored and 90 typed, the task's own field already says 90 and would look
        // unchanged.
        const isDurationChanged =
          duration !== undefined && duration !== (this.$getOriginalValue('duration') ?? null)
        // A comment alone is not a change and is rejected too.
        if (!isDurationChanged && isEmpty(changes))
          return $q.reject({
            code: 'tasks.schedule.change.error.same.message',
            rejectedValue: schedule,
          })
        if (!isDurationChanged) return this.sendSchedule('update', changes, comment)
        this.duration = duration
        const saved = restUtils.update(this.$class)(this)
        return isEmpty(changes)
          ? saved
          : $q
              .resolve(unlessCancelled(saved))
              .then(() => this.sendSchedule('update', changes, comment))
      }

      /** Corrects the dates of a task that was handed in. */
      overrideSchedule(schedule: ScheduleOverride): angular.IPromise<unknown> {
        const changes = findOverrides(this, schedule)
        const reject = (code: string) => $q.reject({ code, rejectedValue: schedule })
        // Checked before the required date, so an override without differences is reported as
        // unchanged even if that date is missing.
        if (isEmpty(changes)) return reject('tasks.schedule.same.message')
        if (!schedule.submittedOn) return reject('tasks.schedule.submittedOn.required.message')
        return this.sendSchedule('override', changes, schedule.comment)
      }

      /** The queue takes the changes as one more JSON text. */
      private sendSchedule(action: 'update' | 'override', changes: object, comment?: string) {
        const path = action === 'update' ? 'schedule' : 'schedule-override'
        // An empty comment is still sent, since only the type is tested; an absent one leaves no
        // key.
        const payload = { ...(typeof comment === 'string' && { comment }), ...changes }
        const sent = restUtils
          .send('PATCH', apiUrl(COLLECTION, path, this.$id), JSON.stringify(payload), {
            method: `${COLLECTION}/schedule/${action}`,
            // The request names the task in its URL; the command has no URL and so carries the id
            // within its data.
            command: () => ({ data: JSON.stringify({ taskId: this.$id, ...payload }) }),
          })
          .then((reply) => {
            // Local edits go only after a reply. When sending fails they remain, so the member can
            // try again.
            this.$revert()
            return reply
          })
        // Wrapped in a promise of AngularJS, so that callbacks of the caller run within a digest.
        return $q.resolve(sent)
      }

      override toString() {
        // Whatever turns a task into text gets its name, such as the create dialog when it
        // remembers an assignee's name or the schedule dialog when it watches its task.
        return this.name
      }
    }
  },
)

/**
 * Adds the type of this mixin to the shared interface by declaration merging; it has no effect at
 * run time.
 */
declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    $$AbstractTask: ServiceOf<typeof AbstractTaskProvider>
  }
}
