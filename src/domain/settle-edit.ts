import angular from 'angular'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import {
  type Conflict,
  type Edit,
  type MemberShapes,
  mergeEdit,
  type NamedConflict,
  type SettleConflicts,
  type Shape,
} from './merge-edit'

interface Questions<Value> {
  shapes?: MemberShapes<Value>
  /** Of members that the shapes don't name. */
  otherShape?: Shape<Value[keyof Value]>
  ask: SettleConflicts
  /** Nothing where both read alike. */
  describe<Name extends keyof Value>(
    name: Name,
    conflict: Conflict<Value[Name]>,
  ): NamedConflict | null | PromiseLike<NamedConflict | null>
}

/**
 * What is to be saved of an edit. Where others have changed the same, the member decides; rejects when the
 * member would rather go on editing.
 */
export async function settleEdit<Value extends object>(
  edit: Edit<Value>,
  { shapes, otherShape, ask, describe }: Questions<Value>,
): Promise<Partial<Value>> {
  const { changes, conflicts } = mergeEdit(edit, shapes, otherShape)
  const names = Object.keys(conflicts) as (keyof Value)[]
  const described = await Promise.all(
    names.map(async (name) => {
      const conflict = conflicts[name] as Conflict<Value[typeof name]>
      return { name, conflict, question: await describe(name, conflict) }
    }),
  )
  const asked = described.flatMap(({ question, ...one }) => (question ? { ...one, question } : []))
  if (!asked.length) return changes
  const sides = await ask(asked.map(({ question }) => question))
  if (!sides) throw EDITING_GOES_ON
  asked.forEach(({ name, conflict }, at) => {
    if (sides[at] !== 'theirs') return
    if (angular.equals(conflict.theirs, edit.theirs[name])) delete changes[name]
    else changes[name] = conflict.theirs
  })
  return changes
}
