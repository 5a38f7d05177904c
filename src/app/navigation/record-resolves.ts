import type { Transition } from '@uirouter/angularjs'
import type angular from 'angular'
import { isFinal } from '~/core-utilities/failures'
import type { DomainClass, DomainInstance } from '~/domain/entities'
import { readInTime, whenConnected } from '~/domain/realtime'
import { keyIsValid } from '~/domain/realtime/keys'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { RouterStateError } from '~/state/items/state-load-error'
import type { RootState } from '~/state/root-state'

type Injector = angular.auto.IInjectorService

/** A resolve on a route parameter. Like the page itself, it waits until the user is known. */
const onParam = <Result>(
  name: string,
  read: (value: unknown, $injector: Injector, $transition$: Transition) => Result,
): angular.Injectable<(...services: never[]) => Result> => [
  '$transition$',
  '$injector',
  'currentUser',
  ($transition$: Transition, $injector: Injector) =>
    read($transition$.params()[name], $injector, $transition$),
]

const connectionOf = ($injector: Injector) =>
  $injector.get<Services['$$entityServices']>('$$entityServices').connection

/** What the lists on the screen have told of a record that was tapped there. */
export type FindListed = (state: RootState, id: string) => object | null | undefined

/** In ms: by then the database has answered, where the line is good. */
const MOMENT = 300

/** As a list knows it; it follows the database as soon as that says more. */
function buildListed({ $constraints, $factory }: DomainClass, $id: string, listed: object) {
  const fields = $constraints.$stored().map(([name]) => [name, Reflect.get(listed, name)])
  return $factory.instantiate({ ...Object.fromEntries(fields), $id })
}

/** Null also for what cannot be an id: it would lead to another place in the database. */
export async function findRecord(
  Class: DomainClass,
  id: unknown,
  $injector: Injector,
  findListed?: FindListed,
): Promise<DomainInstance | null> {
  if (!id || !keyIsValid(id)) return null
  const key = String(id)
  const reading = readInTime(connectionOf($injector), (mayAsk) => Class.$get(key, mayAsk))
  const listed = findListed?.($injector.get<Services['$ngRedux']>('$ngRedux').getState(), key)
  if (!listed) return reading
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, MOMENT))
  const found = await Promise.race([reading, late]).catch((error) => {
    if (isFinal(error)) throw error
  })
  return found === undefined ? buildListed(Class, key, listed) : found
}

const find = (className: string, id: unknown, $injector: Injector, findListed?: FindListed) =>
  findRecord($injector.get<DomainClass>(className), id, $injector, findListed)

/** The record that a parameter names, or null. */
export const resolveRecord = (className: string, param: string) =>
  onParam(param, (id, $injector) => find(className, id, $injector))

/** Unless the member has gone elsewhere meanwhile. */
async function openAgainWhenConnected($transition$: Transition, $injector: Injector) {
  if (connectionOf($injector).online) return
  await whenConnected($injector.get<Services['$$entityServices']>('$$entityServices').database)
  const $state = $injector.get<Services['$state']>('$state')
  const { name = '' } = $transition$.to()
  if ($state.is(name, $transition$.params())) $state.reload(name)
}

/**
 * For pages that open without their record too, and say so. Nothing, in place of null, is known of it yet:
 * when it was the network that was missing, they find the record once that is back.
 */
export const resolveRecordInTime = (className: string, param: string, findListed?: FindListed) =>
  onParam(param, (id, $injector, $transition$) =>
    find(className, id, $injector, findListed).catch(() => {
      openAgainWhenConnected($transition$, $injector)
      return undefined
    }),
  )

/** Why a page that is nothing without its record cannot show, and which one shows in its place. */
export const buildLack = (messageId: MessageKey, fallback: string, error?: unknown) => ({
  code: RouterStateError.NO_DATA,
  messageId,
  fallback,
  canRetry: error !== undefined && !isFinal(error),
})

/** For pages that are nothing without their record: they say so, and the list shows in their place. */
const requireRecord =
  (param: string, messageId: MessageKey) =>
  (className: string, taskListState: string, findListed?: FindListed) =>
    onParam(param, async (id, $injector) => {
      const record = await find(className, id, $injector, findListed).catch((error) => {
        throw buildLack(messageId, taskListState, error)
      })
      if (!record) throw buildLack(messageId, taskListState)
      return record
    })

export const TASK_STATE_HELPER = {
  createResolveTask: requireRecord('taskId', 'state.no.task.message'),
  createResolveRequirement: requireRecord('requirementId', 'state.no.requirement.message'),
  resolveRequirementType: onParam('requirementType', (type) => type || null),
  resolveProject: resolveRecord('ProjectDomain', 'projectId'),
  resolveAssetProject: resolveRecord('AssetProjectDomain', 'assetProjectId'),
  resolveMilestone: resolveRecord('MilestoneDomain', 'milestoneId'),
}
