/*
 * Builds action creators that take the arguments of AngularJS's address events in the order in
 * which listeners receive them, and pack them into one payload.
 */
import type angular from 'angular'
import { makeActionCreator } from '~/state/action'

interface LocationChangePayload {
  evt: angular.IAngularEvent
  newUrl: string
  oldUrl: string
  newState: unknown
  oldState: unknown
}

const creator = (name: string) => {
  const create = makeActionCreator<LocationChangePayload>(`@@ng/${name}`)
  // The wrapper is a new function, so it needs the type copied onto it to be matched as an action
  // creator.
  return Object.assign(
    (
      evt: angular.IAngularEvent,
      newUrl: string,
      oldUrl: string,
      newState?: unknown,
      oldState?: unknown,
    ) => create({ evt, newUrl, oldUrl, newState, oldState }),
    { TYPE: create.TYPE },
  )
}

/** They mirror the page's changes of address into the store. */
export const onLocationChangeStart = creator('$locationChangeStart')
export const onLocationChangeSuccess = creator('$locationChangeSuccess')
