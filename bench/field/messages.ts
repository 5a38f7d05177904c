import { randomUUID } from 'node:crypto'
import type { TestServer } from '../../services/test-server'
import type { Work } from './work'

type Comments = Record<string, { message: string }>

/** In the chat of a project that all follow. */
export function buildMessageWork(server: TestServer): Work {
  const channel = server.idOf('projects', 'Mast strengthening 2026')
  /** Their texts, by what the device calls them. */
  const messages = new Map<string, string>()
  const count = (text = '') =>
    Object.values(server.read('comments') as Comments).filter(({ message }) => message === text)
      .length

  return {
    name: 'messages',
    total: 50,
    calls: [`/api/chat-channels/${channel}/messages/_sync`],
    async enter(page) {
      const text = randomUUID()
      const id = await page.evaluate((given) => window.hands.write(...given), [
        channel,
        text,
      ] as const)
      messages.set(id, text)
      return [id]
    },
    isOnServer: (id) => count(messages.get(id)) > 0,
    *findFaults() {
      for (const [id, text] of messages)
        if (count(text) > 1) yield `message ${id} is there ${count(text)} times`
    },
  }
}
