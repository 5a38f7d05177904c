/*
 * Runs the conversation and comment classes against one sample app and its server, which the tests
 * share. They look up sample records by name, call the classes and compare the answers with what
 * the server holds. What a test writes is still there for the next one, so the expected counts and
 * names depend on the order.
 */
import type angular from 'angular'
import { beforeAll, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import type { DomainInstance } from '~/domain/entities'
import { eventually } from '~/domain/realtime/test-client'

type Fulfillment = Record<'requirement' | 'currentFileAsset', { id: string }>

let app: SampleApp
// Vitest runs the returned stop as the teardown, once the tests are done.
beforeAll(async () => {
  app = await startSampleApp()
  return app.stop
})

it('makes the chat of a record once, under its id, whatever organization is the current one', async () => {
  const Conversation = app.get('ConversationDomain')
  const id = app.idOf('projects', 'Coast lights to LED')
  const task = app.idOf('tasks', 'Rescue plan for three sites')
  expect(String(await Conversation.getLinked(id, 'projects'))).toBe('Coast lights to LED')
  // When neither call finds a conversation, both come to createLinked, where the second gets the
  // pending promise of the first instead of sending another command.
  const [one, other] = await Promise.all([
    Conversation.getLinked(task, 'tasks'),
    Conversation.getLinked(task, 'tasks'),
  ])
  expect([one?.$id, other?.$id, String(one)]).toEqual([task, task, 'Rescue plan for three sites'])
})

it.each([
  ['projects', 'Tender for the southern dales'],
  ['organizations', 'Calder Valley Field Services'],
  ['teams', 'North crew'],
])('makes the chat of one of the %s while no organization is chosen', async (collection, name) => {
  const id = app.idOf(collection, name)
  // Clears the conversation, so that getLinked has to make it. The organization then comes from
  // the record, or is the record's own id where that is an organization.
  app.server.write({ [`conversations/${id}`]: null })
  expect(String(await app.get('ConversationDomain').getLinked(id, collection))).toBe(name)
})

it('gives the number of comments on a record, once or kept on a scope', async () => {
  const [Conversation, Comment] = [app.get('ConversationDomain'), app.get('CommentDomain')]
  const id = app.idOf('projects', 'Coast lights to LED')
  const project = (await app.get('ProjectDomain').$get(id)) as DomainInstance
  const scope: angular.IScope & { comments?: number } = app.get('$rootScope').$new()
  expect(await Conversation.getCommentCount(id)).toBe(2)
  const count = Conversation.bindCommentCount(scope, '', id)
  await eventually(() => expect(count.$value).toBe(2))

  // Two counts are kept apart: this one in the metrics of the project, and the one in its
  // conversation, which stays 2 until it is written below.
  app.server.write({ [`projects-metrics/${id}/commentCount`]: 4 })
  expect(await Comment.getCountMetric(project)).toBe(4)
  await Comment.bindCountMetric(scope, 'comments', project)
  expect(scope.comments).toBe(4)
  scope.$destroy()
  app.server.write({ [`conversations/${id}/commentCount`]: 3 })
  // Once the server is seen to say 3, the value of the destroyed scope must still say 2.
  await eventually(async () => expect(await Conversation.getCommentCount(id)).toBe(3))
  expect(count.$value).toBe(2)

  await expect(Conversation.getCommentCount('')).rejects.toThrow('required a valid commentable ID')
  // What is thrown here is a plain string, hence toBe and not toThrow.
  await expect(Comment.getCountMetric({ id } as never)).rejects.toBe('required a commentable')
})

it('brings the name of a chat in line with its record, once the whole name of that is known', async () => {
  const { server } = app
  const Conversation = app.get('ConversationDomain')
  const requirement = app.idOf('file-requirements', 'Bundle labels')
  // Looks for a file that fulfils the requirement, as its name is made from that of the
  // requirement: renaming the one must rename the chat of the other.
  const fulfillments = server.read('file-fulfillments') as Record<string, Fulfillment>
  const photo = Object.values(fulfillments).find((one) => one.requirement.id === requirement)
  const id = photo?.currentFileAsset.id ?? ''
  await Conversation.getLinked(id, 'file-assets')
  const request = vi.spyOn(app.get('fetchUtils'), 'requestWithAuth').mockResolvedValue({})
  await Conversation.checkName(id)
  expect(request).not.toHaveBeenCalled()
  server.write({ [`file-requirements/${requirement}/name`]: 'Labels' })
  await eventually(async () => {
    await Conversation.checkName(id)
    // The quotes in the pattern hold the name to its full length: "Labels 1" passes, "Bundle
    // labels 1" does not.
    expect(request.mock.lastCall?.[1]?.body).toMatch(/"Labels \d"/)
  })
})
