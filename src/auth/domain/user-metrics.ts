/*
 * Builds four relation classes with one helper, so they differ in class name alone and share one
 * shape: a readComments number that starts at 0 and has 0 as its minimum.
 */
import { relationClass, type ServiceOf } from '~/domain/entities'

/** How many comments on an item the user has read. */
const readCount = (className: string) =>
  relationClass({
    className,
    fields: { readComments: { type: 'number', min: 0, defaultValue: 0 } },
  })

export const UserConversationMetricsDomainProvider = readCount('UserConversationMetricsDomain')
export const UserFileRequirementMetricsDomainProvider = readCount(
  'UserFileRequirementMetricsDomain',
)
export const UserProjectMetricsDomainProvider = readCount('UserProjectMetricsDomain')
export const UserTaskMetricsDomainProvider = readCount('UserTaskMetricsDomain')

/**
 * One type fits all four because readCount gives them the same fields.
 */
type UserMetrics = ServiceOf<ReturnType<typeof readCount>>

declare module '~/platform/services' {
  interface Services {
    UserConversationMetricsDomain: UserMetrics
    UserFileRequirementMetricsDomain: UserMetrics
    UserProjectMetricsDomain: UserMetrics
    UserTaskMetricsDomain: UserMetrics
  }
}
