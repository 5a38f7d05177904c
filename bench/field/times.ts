import type { TestServer } from '../../services/test-server'
import { pick } from './invent'
import type { Work } from './work'

const TASKS = ['As-built drawings', 'Rescue plan for three sites']

export interface Span {
  user: string
  task: string
  start: number
  end: number
}

interface Activity {
  by: { id: string }
  target: { id: string }
  start: number
  end?: number
}

/** Started now and stopped later, perhaps on another device or after the phone's battery has died. */
export function buildTimeWork(server: TestServer): Work {
  const tasks = TASKS.map((name) => server.idOf('tasks', name))
  const spans = new Map<string, Span>()
  const findLogged = ({ user, task }: Pick<Span, 'user' | 'task'>) =>
    Object.values(server.read('timer-activities') as Record<string, Activity>).filter(
      ({ by, target }) => by.id === user && target.id === task,
    )

  return {
    name: 'times',
    total: 30,
    calls: ['/api/active-timers/_sync'],
    async enter(page) {
      const span = await page.evaluate((task) => window.hands.pressTimer(task), pick(tasks))
      if (!span) return []
      const id = `${span.user} ${span.task} ${span.start}`
      spans.set(id, span)
      return [id]
    },
    isOnServer(id) {
      const span = spans.get(id) as Span
      return findLogged(span).some(
        ({ start, end = Number.POSITIVE_INFINITY }) => start <= span.start && end >= span.end,
      )
    },
    *findFaults() {
      for (const [id, span] of spans) {
        const same = findLogged(span).filter(({ start }) => start === span.start)
        if (same.length > 1) yield `time ${id} is there ${same.length} times`
      }
    },
  }
}
