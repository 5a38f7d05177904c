/*
 * Checks both ways of reading an organization's feature record against the sample app: one
 * subscription ends after its first value, while the other stays open and receives a later write.
 */
import { expect, it } from 'vitest'
import { startSampleApp } from '~/app/model/test-app'
import { eventually } from '~/domain/realtime/test-client'

it('tells which features of the app an organization has', async () => {
  const { get, server, idOf, stop } = await startSampleApp()
  const id = idOf('organizations', 'Calder Valley Field Services')
  const path = `application-permissions/${id}`
  server.write({ [path]: null })
  const service = get('applicationPermissionsService')
  const once: unknown[] = []
  service.getPermissions(id).subscribe({
    next: (record) => once.push(record),
    complete: () => once.push('end'),
  })
  const watched: unknown[] = []
  const subscription = service.watchPermissions(id).subscribe((record) => watched.push(record))
  await eventually(() => expect([once, watched]).toEqual([[null, 'end'], [null]]))

  server.write({ [path]: { videoChat: true } })
  // The observed record carries its id and collection beside the one field that was written.
  const record = { videoChat: true, id, collection: 'application-permissions' }
  await eventually(() => expect(watched).toEqual([null, record]))
  // Still just the null and the 'end', since the single read closed before the write.
  expect(once).toHaveLength(2)
  subscription.unsubscribe()
  await stop()
})
