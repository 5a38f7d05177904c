import type { Transition } from '@uirouter/angularjs'
import type angular from 'angular'
import { firstValueFrom, from, map, race, skip } from 'rxjs'
import { OFFLINE } from '~/core-utilities/failures'
import type { DomainClass } from '~/domain/entities'
import { type FirebaseConnectionService, whenConnected } from '~/domain/realtime'
import { keyIsValid } from '~/domain/realtime/keys'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { RouterStateError } from '~/state/items/state-load-error'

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

/** No page waits for a record whose connection is lost meanwhile. */
export const whileConnected = <Value>(
  reading: PromiseLike<Value>,
  { online$ }: Pick<FirebaseConnectionService, 'online$'>,
) =>
  firstValueFrom(
    race(
      from(reading),
      online$.pipe(
        skip(1),
        map(() => {
          throw OFFLINE
        }),
      ),
    ),
  )

/** Null also for what cannot be an id: it would lead to another place in the database. */
const find = async (className: string, id: unknown, $injector: Injector) =>
  id && keyIsValid(id)
    ? whileConnected(
        $injector.get<DomainClass>(className).$get(String(id)),
        connectionOf($injector),
      )
    : null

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
export const resolveRecordInTime = (className: string, param: string) =>
  onParam(param, (id, $injector, $transition$) =>
    find(className, id, $injector).catch(() => {
      openAgainWhenConnected($transition$, $injector)
      return undefined
    }),
  )

/** For pages that are nothing without their record: they say so, and the list shows in their place. */
const requireRecord =
  (param: string, messageId: MessageKey) => (className: string, taskListState: string) =>
    onParam(param, async (id, $injector) => {
      const record = await find(className, id, $injector).catch(() => null)
      if (!record) throw { code: RouterStateError.NO_DATA, messageId, fallback: taskListState }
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
