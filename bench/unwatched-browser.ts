import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import WebSocket from 'ws'
import { removeProfile, spawnBrowser } from './browser'

interface Answer {
  id?: number
  result?: Record<string, unknown>
  error?: { message: string }
}

async function connect(url: string) {
  const socket = new WebSocket(url)
  await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject))
  const waiting = new Map<number, (answer: Answer) => void>()
  socket.on('message', (text) => {
    const answer: Answer = JSON.parse(String(text))
    if (answer.id) waiting.get(answer.id)?.(answer)
  })
  let count = 0
  const send = async (method: string, params: object = {}, sessionId?: string) => {
    const id = ++count
    socket.send(JSON.stringify({ id, method, params, sessionId }))
    const { result, error } = await new Promise<Answer>((resolve) => waiting.set(id, resolve))
    waiting.delete(id)
    if (error) throw new Error(`${method}: ${error.message}`)
    return result ?? {}
  }
  return { send, close: () => socket.close() }
}

/**
 * A browser as a visitor has it. The usual driver of tests asks each page for the place of every
 * error and message, for which the browser reads the whole program again: start-up times then say
 * more of the driver than of the page.
 */
export async function launchUnwatched() {
  const profile = await mkdtemp(join(tmpdir(), 'orlin-browser-'))
  const { program, ended, address } = await spawnBrowser(profile)
  const { send, close } = await connect(address)

  return {
    /** Opens the address as a new visitor, and gives what the expression, or its promise, comes to. */
    async visit(url: string, expression: string, slowdown = 1) {
      const { browserContextId } = await send('Target.createBrowserContext')
      const { targetId } = await send('Target.createTarget', {
        url: 'about:blank',
        browserContextId,
      })
      const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
      const inPage = (method: string, params: object) => send(method, params, sessionId as string)
      await inPage('Emulation.setCPUThrottlingRate', { rate: slowdown })
      await inPage('Page.navigate', { url })
      const { result } = await inPage('Runtime.evaluate', {
        expression,
        awaitPromise: true,
        returnByValue: true,
      })
      await send('Target.disposeBrowserContext', { browserContextId })
      return (result as { value: unknown }).value
    },
    async close() {
      close()
      program.kill()
      await ended
      await removeProfile(profile)
    },
  }
}
