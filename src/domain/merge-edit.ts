import angular from 'angular'
import type { MessageKey } from '~/i18n/en'

/** One value as each side has it. */
export interface Edit<Value> {
  /** What the member began with. */
  base: NoInfer<Value>
  mine: Value
  /** What it is by now, whoever has changed it. */
  theirs: NoInfer<Value>
  /** As mine was sent before. The server may have taken it, and only its reply was lost. */
  sent?: readonly NoInfer<Value>[]
}

type IsSame<Value> = (one: Value, other: Value) => boolean

/** Whether what the server has by now is what the member has sent, and no colleague's. */
export const isOwn = <Value>(
  { theirs, sent = [] }: Pick<Edit<Value>, 'theirs' | 'sent'>,
  isSame: IsSame<Value> = angular.equals,
) => sent.some((value) => isSame(value, theirs))

/** Both changed it, each in a way of their own: what comes out by the choice of either. */
export interface Conflict<Value> {
  mine: Value
  theirs: Value
}

/** A conflict as its member is asked about it: by the name that the value has on the screen. */
export interface NamedConflict extends Conflict<unknown> {
  label: MessageKey | { text: string }
  /** Mine can't be saved any more, and is only shown once more. */
  isLost?: boolean
}

/** What a member reads in place of a value that one side has deleted. */
export const DELETED = Symbol('deleted')

/** Whose value stays, for each conflict. None when the member would rather go on editing. */
export type SettleConflicts = (
  conflicts: readonly NamedConflict[],
) => Promise<readonly (keyof Conflict<unknown>)[] | undefined>

declare module '~/platform/services' {
  interface Services {
    settleConflicts: SettleConflicts
  }
}

interface Merge<Value> {
  /** Theirs, with what was changed here. */
  merged: Value
  /** Whether theirs still lacks something of mine. */
  isChanged: boolean
  /** With what an edit that takes in the rest of theirs goes on: so its conflicts stay until they are settled. */
  base: Value
  conflict?: Conflict<Value>
}

/** How the versions of one value are compared and put together. */
export type Shape<Value> = (edit: Edit<Value>) => Merge<Value>

/** Members that it doesn't name are compared as a whole. */
export type MemberShapes<Value> = { readonly [Name in keyof Value]?: Shape<Value[Name]> }

/** A value that only makes sense as one, such as a text, or a day with its time. */
export const whole =
  <Value>(isSame: IsSame<Value> = angular.equals): Shape<Value> =>
  ({ base, mine, theirs, sent }) => {
    const isAgreed = isSame(mine, theirs)
    const isChanged = !isAgreed && !isSame(mine, base)
    const isHeld = isChanged && !isOwn({ theirs, sent }, isSame)
    const isConflict = isHeld && !isSame(theirs, base)
    return {
      merged: isAgreed || isChanged ? mine : theirs,
      isChanged,
      base: isHeld ? base : theirs,
      ...(isConflict && { conflict: { mine, theirs } }),
    }
  }

/**
 * What a member has changed in a record that others change too, as it is to be stored. What both
 * changed alike is done already. Where they differ it is in the conflicts too, and the member decides:
 * whoever saves it goes by `settleEdit`, which asks. A record may have more members than a form: those
 * that mine lacks are not edited.
 */
export function mergeEdit<Value extends object>(
  { base, mine, theirs, sent }: Edit<Value>,
  shapes: MemberShapes<Value> = {},
  otherShape: Shape<Value[keyof Value]> = whole(),
) {
  const next = { ...theirs }
  const changes: Partial<Value> = {}
  const conflicts: { [Name in keyof Value]?: Conflict<Value[Name]> } = {}
  const merge = <Name extends keyof Value>(name: Name) => {
    const shape = shapes[name] ?? (otherShape as unknown as Shape<Value[Name]>)
    const { merged, isChanged, conflict, ...merge } = shape({
      base: base[name],
      mine: mine[name],
      theirs: theirs[name],
      sent: sent?.filter((value) => name in value).map((value) => value[name]),
    })
    next[name] = merge.base
    if (isChanged) changes[name] = merged
    if (conflict) conflicts[name] = conflict
  }
  for (const name of Object.keys(mine)) merge(name as keyof Value)
  return { changes, conflicts, base: next }
}

const withoutValues = (record: object) =>
  Object.fromEntries(Object.keys(record).map((name) => [name, undefined]))

/** A record inside a record, such as a place with its address. What mine lacks was taken out of it. */
export const byMember =
  <Value extends object | null | undefined>(
    shapes: MemberShapes<NonNullable<Value>> = {},
  ): Shape<Value> =>
  (edit) => {
    const { base, mine, theirs, sent } = edit
    if (!base || !mine || !theirs) return whole<Value>()(edit)
    const complete = (value: Value) => ({ ...withoutValues(base), ...value })
    const {
      changes,
      conflicts,
      base: next,
    } = mergeEdit({ base, mine: complete(mine), theirs, sent: sent?.map(complete) }, shapes)
    const merged = { ...theirs, ...changes }
    const yielded = Object.keys(conflicts).map((name) => [name, Reflect.get(theirs, name)])
    return {
      merged,
      isChanged: Object.keys(changes).length > 0,
      base: next,
      ...(yielded.length > 0 && {
        conflict: { mine: merged, theirs: { ...merged, ...Object.fromEntries(yielded) } },
      }),
    }
  }

type Ids = readonly string[]

/** Nothing was moved, whatever was added or deleted. */
const isSameOrder = (some: Ids, others: Ids) =>
  angular.equals(
    some.filter((id) => others.includes(id)),
    others.filter((id) => some.includes(id)),
  )

export const inOrder: Shape<Ids> = whole(isSameOrder)

/** Adds what is only in the other list, behind what it follows there. */
function addMissing(ids: Ids, others: Ids) {
  const all = [...ids]
  others.forEach((id, at) => {
    if (!all.includes(id)) all.splice(all.indexOf(others[at - 1] ?? '') + 1, 0, id)
  })
  return all
}

/** The ids of a list in which several members add and move items. Where both have moved some, mine are in order. */
export function mergeOrder(edit: Edit<Ids>) {
  return addMissing(addMissing(inOrder(edit).merged, edit.theirs), edit.mine)
}
