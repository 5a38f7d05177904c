import { pushId } from '../../services/data/push-id'
import type { TestServer } from '../../services/test-server'

/** Adds records like one of the samples, and gives their ids. */
export function addCopies(
  server: TestServer,
  collection: string,
  name: string,
  count: number,
  changes: object = {},
) {
  const record = server.read(`${collection}/${server.idOf(collection, name)}`) as object
  const ids = Array.from({ length: count }, () => pushId())
  const copies = ids.map((id) => [`${collection}/${id}`, { ...record, ...changes }])
  server.write(Object.fromEntries(copies))
  return ids
}
