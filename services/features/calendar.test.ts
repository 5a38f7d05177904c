// @vitest-environment node
import { expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import type { TestMember } from '../test-member'

const { server, owner, user: rigger } = await enterCompany('owner', 'user')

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

  // A hundred days of work until then.
  const [name, duration] = ['Dig', 100 * 24 * 60]
  await owner.call('POST', '/tasks', { name, projectId, orgId: org, scheduled, duration })
  expect(await namesIn(rigger, Date.UTC(2031, 2), Date.UTC(2031, 2, 31))).toEqual(['Dig'])
  expect(await namesIn(rigger, Date.UTC(2031, 0), Date.UTC(2031, 0, 20))).toEqual([])
  const march = Date.UTC(2031, 2) / 60_000
  expect(server.read(`taskScheduleUpdated/${org}/${march}`)).toEqual(expect.any(Number))
})
