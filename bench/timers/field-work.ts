import type { Job } from '.'
import { type App, signIn, startApp, type Task } from './phone'

const STEPS = 400
const LONGEST_STEP = 60
const SEED = 18

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** What a test may see and break in the server. */
async function control<Answer>(name: string, ...input: unknown[]): Promise<Answer> {
  const answer = await fetch(`/_test/${name}`, { method: 'POST', body: JSON.stringify(input) })
  return answer.json()
}

/** The same numbers each time, so that a failure can be looked at again. */
function buildRandom(seed: number) {
  let state = seed
  return (below: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0
    return Math.floor((state / 2 ** 32) * below)
  }
}

async function settle(app: App) {
  await control('clearFaults')
  for (let attempt = 0; !app.isSettled(); attempt += 1) {
    if (attempt > 100) throw new Error('The timers never reached the server')
    app.reachServer()
    await wait(100)
  }
}

interface Entry {
  target: Pick<Task, 'id'>
  start: number
  end?: number
}

async function readLog() {
  const entries = await control<Record<string, Entry>>('read', 'timer-activities')
  return ({ id }: Task) =>
    Object.values(entries)
      .filter(({ target }) => target.id === id)
      .reduce((sum, { start, end = Date.now() }) => sum + end - start, 0)
}

const FAULTS = [{ isCut: true }, { status: 503 }, { delay: 80 }, { delay: 40, isCut: true }]

/** A member starts, pauses and stops work on some tasks, whatever happens to phone, network and server. */
window.workInTheField = async ({ userId, token, tasks }: Job) => {
  signIn(userId, token)
  const random = buildRandom(SEED)
  const choose = <Item>(items: readonly Item[]) => items[random(items.length)] as Item
  const work = tasks.map((task) => ({ task, total: 0, since: 0 }))
  let app = startApp(null)

  const press = (job: (typeof work)[number]) => {
    const now = Date.now()
    if (job.since) {
      job.total += now - job.since
      job.since = 0
      choose([app.pause, app.stop])(job.task, now)
    } else {
      app.start(job.task, now)
      job.since = now
    }
  }
  const restart = () => {
    app = startApp(app.kill())
  }
  const changePhone = async () => {
    await settle(app)
    app.kill()
    app = startApp(null)
    await settle(app)
  }
  const happenings: (() => unknown)[] = [
    ...Array(6).fill(() => press(choose(work))),
    () => app.loseServer(),
    () => app.reachServer(),
    () => app.reachServer(),
    () => control('addFault', { path: '/api/active-timers', ...choose(FAULTS) }),
    restart,
    changePhone,
  ]
  for (let step = 0; step < STEPS; step += 1) {
    await choose(happenings)()
    await wait(random(LONGEST_STEP))
  }
  for (const job of work) if (job.since) press(job)
  await settle(app)
  const logged = await readLog()
  return work.reduce((sum, { task, total }) => sum + Math.abs(logged(task) - total), 0)
}
