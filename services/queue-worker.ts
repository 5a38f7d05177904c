/*
 * Takes tasks from the store, runs the command that each one names on behalf of its user and
 * writes the outcome into the same task. A key comes from the listener or from the scan at the
 * start, waits for the next turn of the event loop and is then worked on, which normally leaves
 * the state 'finished' or 'error'.
 */
import { isBranch } from './data/value'
import type { Faults } from './faults'
import { QUEUE } from './features/queue'
import type { Context, Input, Surroundings } from './model/feature'
import { parseRecord, readText } from './model/input'
import { keysIn } from './model/links'
import { commandOf } from './model/records/record-commands'
import { explain, invalid } from './model/service-error'

const TASKS = `${QUEUE}/tasks`

/** Carries out the commands of the queue. What a command changes and its reply are one write. */
export class QueueWorker {
  constructor(
    private readonly surroundings: Surroundings,
    private readonly faults: Faults,
  ) {
    const { store } = surroundings
    store.listen((changes) => {
      for (const [path, value] of changes)
        if (value !== null && path.startsWith(`${TASKS}/`)) this.take(path.split('/')[2] as string)
    })
    // Tasks that were already waiting when the worker starts raise no change, so they are picked
    // up here.
    for (const key of keysIn(store.read(TASKS))) this.take(key)
  }

  private take(key: string) {
    setImmediate(() => this.work(key).catch(console.error))
  }

  private async work(key: string) {
    const { store } = this.surroundings
    const place = `${TASKS}/${key}`
    const task = store.read(place)
    // The reply is a change below the task as well and may bring its key back here; the state then
    // ends the matter.
    if (!isBranch(task) || task._state) return
    const input = parseRecord(task.data) ?? {}
    try {
      const cut = await this.faults.meet(`queue/${input.method}`)
      if (cut === 'at once') return
      const context = { ...this.surroundings, uid: String(task.user) }
      store.transaction(() => {
        // The fields of a command win: { id: 'a' } becomes { statusCode: 200, id: 'a' }, and a
        // command that returns nothing leaves just the 200.
        const reply = { statusCode: 200, ...run(context, input) }
        // The client may have given up and taken its task away.
        if (store.read(place) === null) return
        store.write([
          [`${place}/_state`, 'finished'],
          [`${place}/data`, JSON.stringify(reply)],
        ])
      })
    } catch (error) {
      // The error is written after the transaction has been left, so it doesn't depend on what the
      // command did there.
      const told = explain(error)
      if (store.read(place) === null) return
      store.write([
        [`${place}/_state`, 'error'],
        [`${place}/_error_details/error`, JSON.stringify(told)],
      ])
    }
  }
}

function run(context: Context, input: Input) {
  const method = readText(input.method)
  const command = commandOf(context.model, method)
  if (!command) throw invalid(`There is no command "${method}".`)
  return command(context, input) as object | undefined
}
