/*
 * Passes bytes both ways between a local port and a server's port, and can hold them back without
 * closing a connection. The set of open sockets is what fail, recover and close work on.
 */
import { type AddressInfo, connect, createServer, type Socket } from 'node:net'

/** A way to a server on which nothing comes through while it is dead, though its connections stand. */
export async function openDeadLine(port: number) {
  const open = new Set<Socket>()
  let isDead = false
  const keep = (socket: Socket) => {
    open.add(socket)
    // Without a listener, an error on a socket would end the whole process.
    socket.on('error', () => {}).on('close', () => open.delete(socket))
    // Connections made while the line is dead are held as well. This has to follow the piping,
    // which sets a socket flowing.
    if (isDead) socket.pause()
  }
  const line = createServer((near) => {
    const far = connect(port, '127.0.0.1')
    near.pipe(far)
    far.pipe(near)
    near.on('close', () => far.destroy())
    far.on('close', () => near.destroy())
    keep(near)
    keep(far)
  })
  // Port 0 lets the system pick a free one, which the url then names.
  await new Promise<void>((resolve) => line.listen(0, resolve))
  return {
    url: `http://localhost:${(line.address() as AddressInfo).port}`,
    fail() {
      isDead = true
      for (const socket of open) socket.pause()
    },
    recover() {
      isDead = false
      for (const socket of open) socket.resume()
    },
    close() {
      // Closing the server only ends the taking of new connections; those that stand must be
      // destroyed one by one.
      line.close()
      for (const socket of open) socket.destroy()
    },
  }
}
