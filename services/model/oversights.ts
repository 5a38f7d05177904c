/*
 * Checks the collections and lists of a model against each other and returns a sentence for each
 * mistake, none if all fits. Generators yield the findings, so one mistake does not hide the next.
 * Links must lead to declared collections, rights that are not functions need a way up to an
 * organization, and lists need a source for their entries.
 */
import type { Collection, List } from './feature'
import type { Model } from './model'

const ROOT = 'organizations'

/** What the features of a model forgot or misspelt, each by name. */
export const findOversights = (model: Model): string[] => [
  ...[...model.collections.values()].flatMap((one) => [...inCollection(model, one)]),
  ...[...model.lists.values()].flatMap((list) => [...inList(model, list)]),
]

function* inCollection({ collections }: Model, collection: Collection) {
  const { name, fields, partOf, privacy, rights, belongsTo = [], mutual = [] } = collection
  // The field createdBy counts as a link even where a collection does not declare it.
  const isLink = (field: string) =>
    field === 'createdBy' || ['link', 'id'].includes(fields[field]?.type ?? '')

  for (const [key, { type, to, from }] of Object.entries(fields)) {
    // A field may name one target or several; flat makes a list of either, and of none an empty
    // one.
    for (const target of [to ?? []].flat())
      if (!collections.has(target))
        yield `${name}.${key} leads to "${target}", which nobody declares.`
    if (from && type === 'link' && !to) yield `${name}.${key} must say where "${from}" leads.`
  }
  for (const field of [partOf, privacy?.template, ...belongsTo.map(({ link }) => link)])
    if (field !== undefined && !isLink(field)) yield `${name} have no link "${field}".`
  for (const { with: other } of mutual)
    if (!collections.has(other))
      yield `${name} share a list with "${other}", which nobody declares.`

  const asked = [rights.read, rights.create, rights.update, rights.delete]
  // A single right that is not a function is enough to require the way up to the root.
  const isAsked = asked.some((right) => typeof right !== 'function')
  if (isAsked && !leadsToRoot(collections, collection))
    yield `${name} must say what they are part of, up to an organization, or test each right themselves.`
}

function leadsToRoot(
  collections: Model['collections'],
  collection: Collection,
  way: string[] = [],
): boolean {
  const { name, fields, partOf = '' } = collection
  if (name === ROOT) return true
  // Meeting a collection again means that the links run in a circle; without this test the
  // recursion would not end.
  if (way.includes(name)) return false
  // Without partOf, or if its field names no target, this is empty and the answer is false.
  const above = [fields[partOf]?.to ?? []].flat().map((target) => collections.get(target))
  // One target that leads to the root suffices. If a is part of b, and b of organizations, a
  // passes after two steps.
  return above.some((next) => next && leadsToRoot(collections, next, [...way, name]))
}

function* inList({ collections }: Model, { path, entries }: List) {
  const parts = path.split('/')
  const isOwn = parts.length === 3 && parts[1] === ':parent'
  const isKnown = [parts[0], parts[2]].every((name) => name && collections.has(name))
  // Without entries of its own, a list is read from its parent's links, which takes a path like
  // "organizations/:parent/projects" with both collections known.
  if (!entries && !(isOwn && isKnown)) yield `The list "${path}" must say what stands in it.`
}
