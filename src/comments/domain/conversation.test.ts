import { beforeAll, expect, it } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'

let app: SampleApp
beforeAll(async () => {
  app = await startSampleApp()
  return app.stop
})

it('makes the chat of a record once, under its id, whatever organization is the current one', async () => {
  const Conversation = app.get('ConversationDomain')
  const id = app.idOf('projects', 'Coast lights to LED')
  const task = app.idOf('tasks', 'Rescue plan for three sites')
  expect(String(await Conversation.getLinked(id, 'projects'))).toBe('Coast lights to LED')
  const [one, other] = await Promise.all([
    Conversation.getLinked(task, 'tasks'),
    Conversation.getLinked(task, 'tasks'),
  ])
  expect([one?.$id, other?.$id, String(one)]).toEqual([task, task, 'Rescue plan for three sites'])
})
