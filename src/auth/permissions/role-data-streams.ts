import angular from 'angular'
import {
  catchError,
  combineLatest,
  defer,
  distinctUntilChanged,
  EMPTY,
  map,
  merge,
  type Observable,
  of,
  skipWhile,
  switchMap,
  tap,
} from 'rxjs'
import { buildLogger } from '~/auth/logger'
import { getId } from '~/core-utilities/links'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { isCompositeRoleDataChange, mergeRoleData, NOT_KNOWN, type RoleData } from './role-data'
import type { MemberRoles } from './roles/member-roles'
import { isRoleDataChanged } from './roles/role'
import type { Scope } from './scopes'

const logger = buildLogger('services')

/** A plain record, or an entity instance, which changes in place and tells of it. */
export interface RecordWithRights {
  isPrivate?: boolean | null
  status?: string
  $observe?(): Observable<RecordWithRights>
}

export type Records = Observable<RecordWithRights | null | undefined>

/** What of a record decides about rights, again whenever that changes. */
export const standing$ = (record$: Records, isLocked: Scope['isLocked']) =>
  record$.pipe(
    distinctUntilChanged(),
    switchMap((record) => record?.$observe?.() ?? of(record)),
    map(
      (record) =>
        record && {
          id: getId(record) as string,
          isPrivate: Boolean(record.isPrivate),
          isLocked: isLocked(record),
        },
    ),
    distinctUntilChanged(angular.equals),
  )

/** Takes back what was known of another record, unless the answer is there at once. */
const meanwhileNotKnown = (data$: Observable<RoleData>) =>
  defer(() => {
    let isKnown = false
    const note = () => {
      isKnown = true
    }
    return merge(
      data$.pipe(tap(note)),
      defer(() => (isKnown ? EMPTY : of(NOT_KNOWN))),
    )
  })

/** The part of the role data that one record after another brings. */
export const recordRoleData$ = (roles: MemberRoles, scope: Scope, record$: Records) =>
  standing$(record$, scope.isLocked).pipe(
    switchMap((standing) => {
      if (!standing) return of(scope.toRoleData(null, false, false))
      const { id, isPrivate, isLocked } = standing
      const role$ = roles
        .follow(scope, id)
        .pipe(
          distinctUntilChanged(isRoleDataChanged),
          catchError(epicErrorHandler(logger, `${scope.roleNames.at(-1)}$`)),
        )
      return meanwhileNotKnown(
        role$.pipe(map((role) => scope.toRoleData(role, isPrivate, isLocked))),
      )
    }),
  )

/** Begins when all parts are known. */
export const combineRoleData = (name: string, ...parts$: Observable<RoleData>[]) =>
  combineLatest(parts$).pipe(
    map(mergeRoleData),
    skipWhile((roleData) => roleData === NOT_KNOWN),
    distinctUntilChanged(isCompositeRoleDataChange),
    catchError(epicErrorHandler(logger, name)),
  )
