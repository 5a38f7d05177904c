/** The rows of a page whose commands are on their way: `aria-busy` has them turn. */
export class RowsAtWork {
  private readonly rows = new Set<unknown>()

  has(row: unknown) {
    return this.rows.has(row)
  }

  /** Gives the command back as it is. One of the legacy layer ends in a digest, which draws the row anew. */
  during<Command extends PromiseLike<unknown>>(row: unknown, command: Command): Command {
    const end = () => void this.rows.delete(row)
    this.rows.add(row)
    command.then(end, end)
    return command
  }
}
