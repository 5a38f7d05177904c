import { push, ref, remove, set } from 'firebase/database'
import { expect, vi } from 'vitest'
import type { Role } from './model'
import { SAMPLE_PASSWORD, SAMPLE_SIGN_INS } from './sample-data'
import { connect } from './test-client'
import type { TestServer } from './test-server'

/** A signed-in user of a server, with all three ways to ask it. */
export async function enter(server: TestServer, email: string, password = SAMPLE_PASSWORD) {
  const response = await fetch(`${server.url}/api/auth/token`, {
    method: 'POST',
    body: JSON.stringify({ grantType: 'password', username: email, password }),
  })
  const { idToken, firebaseToken, profile } = await response.json()
  const client = connect(server)
  await client.signIn(firebaseToken)
  const { database, close } = client

  const asker = (place: string) => async (method: string, path: string, body?: object) => {
    const answer = await fetch(`${server.url}${place}${path}`, {
      method,
      headers: { Authorization: `Bearer ${idToken}` },
      body: JSON.stringify(body),
    })
    const text = await answer.text()
    return { status: answer.status, body: (text ? JSON.parse(text) : null) as never }
  }
  const call = asker('/api')
  const gateway = asker('/file-gateway')

  /** As the app leaves a command in the queue and follows it. */
  const command = async (method: string, input: object, user = profile.id) => {
    const task = push(ref(database, '_root-api-queue/tasks'))
    await set(task, { user, data: JSON.stringify({ method, ...input }) })
    const state = () => server.read(`_root-api-queue/tasks/${task.key}`) as Record<string, never>
    await vi.waitFor(() => expect(state()._state).toMatch(/finished|error/))
    const { data, _error_details } = state()
    await remove(task)
    const reply = (_error_details as { error: string } | undefined)?.error ?? String(data)
    return JSON.parse(reply) as { statusCode: number } & Record<string, string>
  }

  /** Accepts the invitation of the last letter, by the link in it. */
  const acceptInvitation = async () => {
    const code = server.mailTo(email).at(-1)?.split('/').pop()
    const { body } = await call('PUT', `/organization-invite-codes/${code}/acknowledge`)
    const answer = { ...(body as object), status: 'accepted' }
    return command('organizations/invites/response', answer)
  }

  const asked = { call, gateway, command, acceptInvitation }
  return { uid: profile.id as string, email, database, ...asked, close }
}

export type TestMember = Awaited<ReturnType<typeof enter>>

/** Puts a small file into storage, as the app does; gives the id of its record. */
export async function upload(member: TestMember, path: string) {
  const { body } = await member.gateway('POST', '/request-upload', { path, filename: 'a.txt' })
  const { firebaseId = '', name, url = '' } = body as Record<string, string>
  await fetch(url, { method: 'PUT', body: 'x' })
  await member.gateway('POST', '/upload-success', { name })
  return firebaseId
}

/** Invites somebody into an organization, perhaps as one of its contacts, and has them accept. */
export async function letIn(
  host: TestMember,
  guest: TestMember,
  organization: string,
  inviteeAlias?: string,
) {
  const data = { organization, inviteeEmail: guest.email, inviteeRoleId: 'user', inviteeAlias }
  await host.command('organizations/invites/send', { data })
  return guest.acceptInvitation()
}

/** The member of the sample company who has a role there. */
export const enterAs = (server: TestServer, role: Role) =>
  enter(server, SAMPLE_SIGN_INS.find((member) => member.role === role)?.email ?? '')

/** Somebody who belongs to no company. */
export async function enterAsStranger(server: TestServer) {
  await server.signUp('Eve Stone')
  return enter(server, 'eve.stone@example.com')
}
