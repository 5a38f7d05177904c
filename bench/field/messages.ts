/*
 * Writes messages with random texts into the chat of one project and looks for them among the
 * server's comments. The text ties both sides together: `enter` notes it with its writer under the
 * id that the device gave, and `findWriters` turns that id back into the text to search by.
 */
import { randomUUID } from 'node:crypto'
import type { TestServer } from '../../services/test-server'
import type { Work } from './work'

type Comments = Record<string, { message: string; createdBy: { id: string } }>

/** In the chat of a project that all follow. */
export function buildMessageWork(server: TestServer): Work {
  const channel = server.idOf('projects', 'Mast strengthening 2026')
  /** Their texts and writers, by what the device calls them. */
  const messages = new Map<string, { text: string; userId: string }>()
  /** The names under which it is there. */
  const findWriters = (id: string) =>
    Object.values(server.read('comments') as Comments)
      .filter(({ message }) => message === messages.get(id)?.text)
      .map(({ createdBy }) => createdBy.id)

  return {
    name: 'messages',
    total: 50,
    calls: [`/api/chat-channels/${channel}/messages/_sync`],
    async enter(page) {
      const text = randomUUID()
      const { id, userId } = await page.evaluate((given) => window.hands.write(...given), [
        channel,
        text,
      ] as const)
      messages.set(id, { text, userId })
      return [id]
    },
    isOnServer: (id) => findWriters(id).length > 0,
    *findFaults() {
      for (const [id, { userId }] of messages) {
        const writers = findWriters(id)
        // Two writers mean that the message was stored twice, even if both are the right user; a
        // single other one means that it went out under a wrong name.
        if (writers.length > 1 || writers.some((writer) => writer !== userId))
          yield `message ${id} of ${userId} is there from ${writers.join(' and ')}`
      }
    },
  }
}
