import type { ProjectMembers } from './project-assets-filter'

/** What a member of the project wants its assets to be, while the project has others. */
export class WantedMembers {
  private readonly wanted = new Map<string, boolean>()
  /** Those that are on their way to the server, or still to be seen in the project. */
  private readonly sent = new Set<string>()
  private members: ProjectMembers = {}

  /** What the project agrees with is no wish any more, whoever has brought it about. */
  follow(members: ProjectMembers) {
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
