// @vitest-environment node
import { afterAll, beforeAll, expect, test } from 'vitest'
import { enterAs, type TestMember } from '../test-member'
import { startTestServer, type TestServer } from '../test-server'

let server: TestServer
let owner: TestMember
let rigger: TestMember

beforeAll(async () => {
  server = await startTestServer({ hasSampleData: true })
  owner = await enterAs(server, 'owner')
  rigger = await enterAs(server, 'user')
})
afterAll(async () => {
  for (const { close } of [owner, rigger]) await close()
  await server.stop()
})

test('members see in a month what is planned there, and hear when that changes', async () => {
  const org = server.idOf('organizations', 'Calder Valley Field Services')
  const projectId = server.idOf('projects', 'Site 2 access road')
  const scheduled = Date.UTC(2031, 4, 3, 12)
  for (const isPrivate of [false, true]) {
    const name = isPrivate ? 'Talk about money' : 'Pave'
    await owner.call('POST', '/tasks', { name, projectId, orgId: org, scheduled, isPrivate })
  }
  const namesIn = async ({ call }: TestMember, start: number, end: number) => {
    const path = `/calendar/organizations/${org}?timestart=${start}&timeend=${end}`
    return ((await call('GET', path)).body as { name: string }[]).map(({ name }) => name)
  }
  expect(await namesIn(owner, scheduled, scheduled)).toEqual(['Pave', 'Talk about money'])
  expect(await namesIn(rigger, scheduled - 1, scheduled + 1)).toEqual(['Pave'])
  expect(await namesIn(rigger, scheduled + 1, scheduled + 2)).toEqual([])

  // April shows the first days of May as well.
  const months = [3, 4, 5].map((month) => Date.UTC(2031, month) / 60_000)
  const told = () => months.map((month) => server.read(`taskScheduleUpdated/${org}/${month}`))
  expect(told()).toEqual([expect.any(Number), expect.any(Number), null])
})
