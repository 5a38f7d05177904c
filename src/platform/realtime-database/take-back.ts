import type { DatabaseReference } from 'firebase/database'

interface Write {
  request: { h?: string }
  queued: boolean
}

/** The library's own connection. It offers no way to take back a write. */
interface Connection {
  outstandingPuts_: (Write | undefined)[]
  connected_: boolean
  cancelSentTransactions_(): void
}

/**
 * The library sends a write again after each break of the connection, however long that takes. Only writes of
 * transactions end with the connection, which it knows by their hash: so does one that is cancelled.
 */
export function writeUntil<Result>(
  cancelled: AbortSignal | undefined,
  reference: DatabaseReference,
  write: () => Result,
): Result {
  const { server_: connection } = Reflect.get(reference, '_repo') as { server_: Connection }
  const former = connection.outstandingPuts_.at(-1)
  const result = write()
  const latest = connection.outstandingPuts_.at(-1)
  if (latest && latest !== former)
    cancelled?.addEventListener('abort', () => {
      latest.request.h = ''
      latest.queued = true
      if (!connection.connected_) connection.cancelSentTransactions_()
    })
  return result
}
