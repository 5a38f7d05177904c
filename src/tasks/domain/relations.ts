import { relationClass, type ServiceOf } from '~/domain/entities'

/** Between a task and someone who approves it. */
export const TaskApprovalDomainProvider = relationClass({
  className: 'TaskApprovalDomain',
  fields: {
    approvalRequired: { type: 'boolean', defaultValue: false },
    approvedOn: { type: 'Date', nullable: true },
  },
})

/** Between a task and another one that it waits for. */
export const TaskDependencyDomainProvider = relationClass({
  className: 'TaskDependencyDomain',
  fields: {
    /** In seconds. */
    duration: { type: 'number', defaultValue: 0 },
    updatedBy: { type: 'DomainLink', domainClass: 'UserDomain' },
    dateCreated: { type: 'Date' },
    lastUpdated: { type: 'Date' },
  },
})

declare module '~/platform/services' {
  interface Services {
    TaskApprovalDomain: ServiceOf<typeof TaskApprovalDomainProvider>
    TaskDependencyDomain: ServiceOf<typeof TaskDependencyDomainProvider>
  }
}
