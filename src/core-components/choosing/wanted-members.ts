import { mergeEdit } from '~/domain/merge-edit'

/** By id; whoever is not in it is no member. */
type Members = Readonly<Record<string, unknown>>

const toFlags = (members: Members): Record<string, true | undefined> =>
  Object.fromEntries(Object.keys(members).flatMap((id) => (members[id] ? [[id, true]] : [])))

/** What somebody wants a record to have, such as the assets of a project, while it has others. */
export class WantedMembers {
  private members = toFlags({})
  private wanted = toFlags({})
  /** Those that are on their way to the server, or still to be seen in the record. */
  private readonly sent = new Set<string>()

  /** What the record agrees with is no wish any more, whoever has brought it about. */
  follow(members: Members) {
    const theirs = toFlags(members)
    const wishes = this.getWishes(theirs)
    this.members = theirs
    this.wanted = { ...theirs, ...wishes }
    for (const id of this.sent) if (!(id in wishes)) this.sent.delete(id)
  }

  isMember(id: string) {
    return this.members[id] === true
  }

  isExpected(id: string) {
    return this.wanted[id] === true
  }

  /** What it waits for, until the record agrees. */
  getChange(id: string) {
    if (this.isExpected(id) === this.isMember(id)) return undefined
    return this.isExpected(id) ? 'adding' : 'removing'
  }

  isSent(id: string) {
    return this.sent.has(id)
  }

  toggle(id: string) {
    if (!this.isSent(id)) this.wanted[id] = this.wanted[id] ? undefined : true
  }

  add(id: string) {
    this.wanted[id] = true
  }

  /** Wishes that have not been sent. */
  list() {
    const unsent = Object.entries(this.getWishes()).filter(([id]) => !this.isSent(id))
    return {
      adding: unsent.flatMap(([id, isWanted]) => (isWanted ? id : [])),
      removing: unsent.flatMap(([id, isWanted]) => (isWanted ? [] : id)),
    }
  }

  drop() {
    const { adding, removing } = this.list()
    for (const id of [...adding, ...removing]) this.forget(id)
  }

  send(ids: readonly string[]) {
    for (const id of ids) this.sent.add(id)
  }

  forget(id: string) {
    this.wanted[id] = this.members[id]
    this.sent.delete(id)
  }

  private getWishes(theirs = this.members) {
    return mergeEdit({ base: this.members, mine: this.wanted, theirs }).changes
  }
}
