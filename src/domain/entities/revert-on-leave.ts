import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { DomainInstance } from './abstract-domain-class'

interface Editable {
  $revert(): void
}

/** Nothing while a screen has no record yet. */
type FindEdited = () => Editable | null | undefined

const edited = new Set<FindEdited>()

/** Whether a member edits the record in a screen or dialog that is open. */
export const isOnScreen = (record: object): record is DomainInstance =>
  [...edited].some((find) => find() === record)

/**
 * After a save that is still on its way. By then nothing else has the pages draw what the record is again,
 * and its member may have come back to edit it.
 */
export function revertAfter(
  saving: PromiseLike<unknown> | undefined,
  find: FindEdited,
  $root: Pick<angular.IScope, '$applyAsync'>,
) {
  const revert = () => find()?.$revert()
  const isEdited = () => isOnScreen(find() ?? {})
  const revertLate = () => $root.$applyAsync(() => isEdited() || revert())
  if (saving) saving.then(revertLate, revertLate)
  else revert()
}

/**
 * All screens share the one instance of a record, so what a screen or dialog has edited and not saved
 * is undone when it ends, whatever ended it. Hand each save to the function that this gives: a save
 * that is still on its way goes on to its end first.
 */
export function revertOnLeave(scope: angular.IScope, record: Editable | FindEdited) {
  const find = typeof record === 'function' ? record : () => record
  edited.add(find)
  let saving: PromiseLike<unknown> | undefined
  scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
    edited.delete(find)
    revertAfter(saving, find, scope.$root)
  })
  return <Save extends PromiseLike<unknown>>(save: Save) => {
    const settle = () => {
      if (saving === save) saving = undefined
    }
    saving = save
    save.then(settle, settle)
    return save
  }
}
