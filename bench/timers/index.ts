import { SAMPLE_PASSWORD, SAMPLE_SIGN_INS } from '../../services/sample-data'
import type { TestServer } from '../../services/test-server'
import { launchBrowser } from '../browser'
import { withApp } from '../built-app'
import type { Figure } from '../figure'
import type { Task } from './phone'

export interface Job {
  userId: string
  token: string
  tasks: Task[]
}

declare global {
  interface Window {
    /** Gives by how many ms the server's time log is wrong in the end. */
    workInTheField(job: Job): Promise<number>
  }
}

const TASKS = ['As-built drawings', 'Tension record', 'Order 400 m of guy wire']

async function prepare(server: TestServer): Promise<Job> {
  const username = SAMPLE_SIGN_INS.find(({ role }) => role === 'owner')?.email
  const answer = await fetch(`${server.url}/api/auth/token`, {
    method: 'POST',
    body: JSON.stringify({ grantType: 'password', username, password: SAMPLE_PASSWORD }),
  })
  const { profile, idToken } = await answer.json()
  const tasks = TASKS.map((name) => ({ id: server.idOf('tasks', name), collection: 'tasks', name }))
  return { userId: profile.id, token: idToken, tasks }
}

async function measureIn(server: TestServer) {
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage()
    await page.goto(server.url)
    return await page.evaluate((job) => window.workInTheField(job), await prepare(server))
  } finally {
    await browser.close()
  }
}

export const timerFigures: Figure[] = [
  {
    name: 'Working time lost or invented while phone, network and server fail again and again',
    budget: 0,
    unit: 'ms',
    measure: () => withApp(measureIn, { page: 'timers', hasSampleData: true }),
  },
]
