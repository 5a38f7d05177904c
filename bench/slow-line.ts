import { type AddressInfo, connect, createServer, type Socket } from 'node:net'

/**
 * A way to a server on which every answer comes so many ms late, also those over a socket. While it
 * is dead, it takes everything and brings nothing.
 */
export async function openSlowLine(port: number, delay: number) {
  const open = new Set<Socket>()
  let isDead = false
  const line = createServer((near) => {
    const far = connect(port, '127.0.0.1')
    const later = (work: () => void) => setTimeout(work, delay)
    near.on('data', (data) => isDead || far.write(data)).on('end', () => far.end())
    far
      .on('data', (data) => later(() => !isDead && near.writable && near.write(data)))
      .on('end', () => later(() => isDead || near.end()))
    for (const [socket, other] of [
      [near, far],
      [far, near],
    ] as const) {
      open.add(socket)
      socket.on('error', () => isDead || other.destroy()).on('close', () => open.delete(socket))
    }
  })
  const cut = () => {
    for (const socket of open) socket.destroy()
  }
  await new Promise<void>((resolve) => line.listen(0, resolve))
  return {
    url: `http://localhost:${(line.address() as AddressInfo).port}`,
    die() {
      isDead = true
    },
    revive() {
      isDead = false
      cut()
    },
    close() {
      line.close()
      cut()
    },
  }
}
