import { afterAll } from 'vitest'
import type { Role } from './model'
import { enterAs, enterAsStranger, type TestMember } from './test-member'
import { startTestServer } from './test-server'

/** A server with the sample company, and people of these roles signed in, for all tests of a file. */
export async function enterCompany<Visitor extends Role | 'stranger'>(...roles: Visitor[]) {
  const server = await startTestServer({ hasSampleData: true })
  const members = {} as Record<Visitor, TestMember>
  for (const role of roles)
    members[role] = await (role === 'stranger' ? enterAsStranger(server) : enterAs(server, role))
  afterAll(async () => {
    for (const role of roles) await members[role].close()
    await server.stop()
  })
  const org = server.idOf('organizations', 'Calder Valley Field Services')
  return { server, org, ...members }
}
