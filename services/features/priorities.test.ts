// @vitest-environment node
import { expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import type { TestMember } from '../test-member'

interface Pin {
  id: string
  target: { name: string }
  metadata: { parentName: string }
}

const { server, power_user: supervisor, user: rigger } = await enterCompany('power_user', 'user')

const list = async ({ call }: TestMember, query: string) =>
  ((await call('GET', `/next/user-priorities?${query}`)).body as { list: Pin[] }).list
const namesIn = async (member: TestMember, query: string) =>
  (await list(member, query)).map(({ target }) => target.name)

const TASK = 'Return the borrowed torque wrench to the depot'

test('what somebody has to do is among their priorities until it is another’s', async () => {
  expect(await namesIn(rigger, 'priority=1&pageSize=100')).toContain(TASK)
  const id = server.idOf('tasks', TASK)
  const channel = () => server.read(`users-meta/${rigger.uid}/channels/priorities`)
  const before = channel()
  await supervisor.call('PATCH', `/tasks/schedule/${id}`, { scheduled: 1000 })
  expect(channel()).not.toBe(before)
  const pin = { targetId: id, targetCollection: 'tasks', priority: 2 }
  await rigger.call('POST', '/user-priorities', pin)
  await supervisor.call('PATCH', `/tasks/schedule/${id}`, { assignedTo: null })
  expect(await namesIn(rigger, 'priority=1&pageSize=100')).not.toContain(TASK)
  expect(server.read(`user-priorities/${rigger.uid}${id}`)).toMatchObject({
    priority: 2,
    serverPriority: 0,
  })
})

test('members find, change and sweep their own pins alone', async () => {
  const done = 'Load calculation for the new bracing'
  for (const name of [done, 'As-built drawings']) {
    const body = { targetId: server.idOf('tasks', name), targetCollection: 'tasks', priority: 2 }
    await supervisor.call('POST', '/user-priorities', body)
  }
  const [pin] = await list(supervisor, 'priority=2&filter=bracing%20mast')
  expect(pin).toMatchObject({
    target: { name: done },
    metadata: { parentName: expect.stringMatching(/^Mast/) },
  })
  const path = `/user-priorities/${pin?.id}`
  const answers = [
    await rigger.call('PATCH', path, { priority: 1 }),
    await rigger.call('DELETE', path),
    await supervisor.call('PATCH', path, { priority: 7 }),
    await supervisor.call('DELETE', '/user-priorities/'),
    await supervisor.call('DELETE', '/user-priorities'),
  ]
  expect(answers.map(({ status }) => status)).toEqual([401, 401, 400, 404, 200])
  expect(await namesIn(supervisor, 'priority=2')).toEqual(['As-built drawings'])
})
