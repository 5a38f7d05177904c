import { isSame } from '../../data/value'
import { type Branch, invalid } from '../../model'

/** Refuses to change in one place what all have from the template, which a record names by a link. */
export const assertKept =
  (template: 'task' | 'requirement', names: readonly string[]) =>
  (after: Branch, before: Branch | null) => {
    const changed = names.find((name) => !isSame(after[name] ?? null, before?.[name] ?? null))
    if (before?.[template] && changed)
      throw invalid(`The template says the "${changed}" of this ${template}.`)
  }
