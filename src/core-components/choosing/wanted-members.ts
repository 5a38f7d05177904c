/** By id; whoever is not in it is no member. */
type Members = Readonly<Record<string, unknown>>

/** What somebody wants a record to have, such as the assets of a project, while it has others. */
export class WantedMembers {
  private readonly wanted = new Map<string, boolean>()
  /** Those that are on their way to the server, or still to be seen in the record. */
  private readonly sent = new Set<string>()
  private members: Members = {}

  /** What the record agrees with is no wish any more, whoever has brought it about. */
  follow(members: Members) {
    this.members = members
    for (const [id, isWanted] of this.wanted) if (this.isMember(id) === isWanted) this.forget(id)
  }

  isMember(id: string) {
    return Boolean(this.members[id])
  }

  isExpected(id: string) {
    return this.wanted.get(id) ?? this.isMember(id)
  }

  isSent(id: string) {
    return this.sent.has(id)
  }

  toggle(id: string) {
    if (this.isSent(id)) return
    if (!this.wanted.delete(id)) this.wanted.set(id, !this.isMember(id))
  }

  add(id: string) {
    if (!this.isMember(id)) this.wanted.set(id, true)
  }

  /** Wishes that have not been sent. */
  list() {
    const unsent = [...this.wanted].filter(([id]) => !this.isSent(id))
    return {
      adding: unsent.flatMap(([id, isWanted]) => (isWanted ? id : [])),
      removing: unsent.flatMap(([id, isWanted]) => (isWanted ? [] : id)),
    }
  }

  drop() {
    for (const id of this.wanted.keys()) if (!this.isSent(id)) this.wanted.delete(id)
  }

  send(ids: readonly string[]) {
    for (const id of ids) this.sent.add(id)
  }

  forget(id: string) {
    this.wanted.delete(id)
    this.sent.delete(id)
  }
}
