/*
 * Presses timers on two tasks and checks the logged times against the moments of the presses.
 * Every press is noted by the clock of this process, and a press that ends a timer also gives a
 * span to look for. `isOnServer` asks whether a logged time covers the span, while `findFaults`
 * looks for doubles and for times that no press explains.
 */
import type { TestServer } from '../../services/test-server'
import { pick } from './invent'
import type { Work } from './work'

/** In ms. Nobody knows the server's time better. */
const INEXACT = 5000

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
  const readAll = () => server.read('timer-activities') as Record<string, Activity>
  // Read before anything is entered, so that the times of the sample data are not judged later.
  const samples = new Set(Object.keys(readAll()))
  /** When a timer was pressed, by the true time. */
  const presses: { from: number; to: number }[] = []
  // With a press from 10,000 to 10,400, moments after 5,000 and before 15,400 are true.
  const isTrue = (moment: number) =>
    presses.some(({ from, to }) => moment > from - INEXACT && moment < to + INEXACT)
  const findLogged = ({ user, task }: Pick<Span, 'user' | 'task'>) =>
    Object.values(readAll()).filter(({ by, target }) => by.id === user && target.id === task)

  return {
    name: 'times',
    total: 30,
    calls: ['/api/active-timers/_sync'],
    async enter(page) {
      // Taken here and not in the page, as the phone's clock may be hours off.
      const from = Date.now()
      const span = await page.evaluate((task) => window.hands.pressTimer(task), pick(tasks))
      presses.push({ from, to: Date.now() })
      // Without a span there is nothing to find yet, but the press stays noted: a start is judged
      // by it.
      if (!span) return []
      const id = `${span.user} ${span.task} ${span.start}`
      spans.set(id, span)
      return [id]
    },
    isOnServer(id) {
      const span = spans.get(id) as Span
      // A time without an end still runs and so reaches beyond any span.
      return findLogged(span).some(
        ({ start, end = Number.POSITIVE_INFINITY }) => start <= span.start && end >= span.end,
      )
    },
    *findFaults() {
      for (const [id, span] of spans) {
        const same = findLogged(span).filter(({ start }) => start === span.start)
        if (same.length > 1) yield `time ${id} is there ${same.length} times`
      }
      // Goes through all times on the server, not just the known spans, so one that nobody entered
      // is found too. A running one is judged by its start alone.
      for (const [id, { start, end }] of Object.entries(readAll()))
        if (!samples.has(id) && !(isTrue(start) && (end === undefined || isTrue(end))))
          yield `time ${id} is wrong: ${[start, end].map((it) => it && new Date(it).toISOString())}`
    },
  }
}
