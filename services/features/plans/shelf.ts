import { invalid } from '../../model'
import { type Fields, findChanges, isNothing } from './cells'
import type { Thing } from './things'

/** A thing of the plan while a file is read into it. */
export interface Entry extends Thing {
  /** What rows have said of it so far; nothing as long as none has named it. */
  said?: Fields
  /** What stands below it: a task's requirements. */
  parts: Shelf
  isGone?: boolean
}

export const toEntry = (thing: Thing, parts: Thing[] = []): Entry => ({
  ...thing,
  parts: new Shelf(parts.map((part) => toEntry(part))),
})

/** Things of one kind in one place, by the names under which rows speak of them. */
export class Shelf {
  private readonly entries = new Map<string, Entry[]>()

  constructor(entries: Entry[] = []) {
    for (const entry of entries) this.add(entry.name, entry)
  }

  add(name: string, entry: Entry) {
    this.entries.set(name, [...new Set([...this.named(name), entry])])
  }

  /**
   * What a row means by a name. Of several that share it, rows can only repeat what is there already,
   * as those of an export do: nobody knows which one another row would mean.
   */
  find(name: string, said: Fields, isFree: (entry: Entry) => boolean): Entry | undefined {
    const named = this.named(name)
    if (named.length < 2) return named[0]
    const found = named.find((entry) => isFree(entry) && isNothing(findChanges(entry.fields, said)))
    if (!found) throw invalid(`"${name}" stands here several times: give each its own name first.`)
    return found
  }

  /** Whether something of this name has not been spoken of. */
  awaits(name: string) {
    return this.named(name).some(({ said }) => !said)
  }

  private named(name: string): readonly Entry[] {
    return this.entries.get(name) ?? []
  }
}
