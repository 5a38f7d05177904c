import { type AddressInfo, connect, createServer, type Socket } from 'node:net'

/**
 * A way to a server on which every answer comes so many ms late, also those over a socket, and on which all
 * connections together send so many bytes a second. While it is dead nothing comes through, though its
 * connections stand.
 */
export async function openSlowLine(port: number, delay = 0, upload = Number.POSITIVE_INFINITY) {
  const open = new Set<Socket>()
  let rate = upload
  let isDead = false
  let busyUntil = 0
  /** Piece by piece, so that a small request passes between those of a large file. */
  const send = (data: Buffer, near: Socket, far: Socket) => {
    const now = performance.now()
    busyUntil = Math.max(now, busyUntil) + (data.length * 1000) / rate
    near.pause()
    setTimeout(() => {
      far.write(data)
      if (!isDead) near.resume()
    }, busyUntil - now)
  }
  const line = createServer((near) => {
    const far = connect(port, '127.0.0.1')
    const later = (work: () => void) => setTimeout(work, delay)
    near.on('data', (data: Buffer) => send(data, near, far)).on('end', () => far.end())
    far
      .on('data', (data) => later(() => near.writable && near.write(data)))
      .on('end', () => later(() => near.end()))
    for (const [socket, other] of [
      [near, far],
      [far, near],
    ] as const) {
      open.add(socket)
      socket.on('error', () => other.destroy()).on('close', () => open.delete(socket))
      if (isDead) socket.pause()
    }
  })
  await new Promise<void>((resolve) => line.listen(0, resolve))
  return {
    url: `http://localhost:${(line.address() as AddressInfo).port}`,
    die() {
      isDead = true
      for (const socket of open) socket.pause()
    },
    revive() {
      isDead = false
      for (const socket of open) socket.resume()
    },
    /** From now on it sends as fast as it can. */
    hurry() {
      rate = Number.POSITIVE_INFINITY
    },
    close() {
      line.close()
      for (const socket of open) socket.destroy()
    },
  }
}
