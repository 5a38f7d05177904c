/*
 * Gives each of many copied tasks one new status and checks that the server noted that change
 * exactly once. What was given is kept under the id that the device returns, and `findSame`
 * compares it with the status changes of the task. The signed-in user decides what is given: the
 * approver rejects with a random reason, others submit without one.
 */
import { randomUUID } from 'node:crypto'
import type { TestServer } from '../../services/test-server'
import { addCopies } from './copies'
import type { Work } from './work'

/** Who may reject work, and then says why. */
const APPROVER = 'priya.nair@example.com'
const TASKS = 'tasks'

interface Change {
  status: string
  comment?: string
  date: number
}

/** All statuses that a record was given so far. */
export const readChanges = (server: TestServer, collection: string, id: string) =>
  Object.values(
    (server.read(`${collection}-meta/${id}/status-changes`) ?? {}) as Record<string, Change>,
  )

/** Each task is judged once, with a reason or without. */
export function buildStatusWork(server: TestServer): Work {
  const total = 30
  const name = 'As-built drawings'
  // Twice the total, as phone and desk each enter that many: 60 copies for 30 entries a device.
  // `pop` hands out each copy once, so two changes alike on one task can't come from two entries.
  const tasks = addCopies(server, TASKS, name, 2 * total, { status: 'pending' })
  const users = Object.entries(server.read('users') as Record<string, { email: string }>)
  const approver = users.find(([, { email }]) => email === APPROVER)?.[0]
  const given = new Map<string, { task: string; status: string; comment?: string }>()
  const findSame = (id: string) => {
    const { task = '', status, comment } = given.get(id) ?? {}
    const changes = readChanges(server, TASKS, task)
    // For a submitted task both comments are undefined, which also counts as equal.
    return changes.filter((change) => change.status === status && change.comment === comment)
  }

  return {
    name: 'statuses',
    total,
    calls: ['/api/tasks/status', 'queue/tasks/status/update'],
    async enter(page) {
      const task = tasks.pop() ?? ''
      const record = { id: task, collection: TASKS, name, seen: 'pending' }
      // Asked anew for each entry, because the status to give depends on who is signed in on that
      // page.
      const userId = await page.evaluate(() => window.hands.getUserId())
      const chosen =
        userId === approver ? { next: 'rejected', comment: randomUUID() } : { next: 'submitted' }
      const id = await page.evaluate((status) => window.hands.giveStatus(status), {
        ...record,
        ...chosen,
      })
      given.set(id, { task, status: chosen.next, comment: chosen.comment })
      return [id]
    },
    isOnServer: (id) => findSame(id).length > 0,
    *findFaults() {
      for (const id of given.keys()) {
        const { length } = findSame(id)
        if (length > 1) yield `${id} was given ${length} times`
      }
    },
  }
}
