import { isKey } from '../../data/value'
import type { Link } from '../feature'
import { linkIn } from '../links'
import { showRecord } from '../records/show-record'
import { readLinked } from '../rights/permissions'
import { invalid, notFound } from '../service-error'
import type { ListCall } from './list-pages'

/**
 * Takes in a record that was made or changed on a device. A device that heard no answer sends it
 * again under the same request id, and then it is the same record.
 */
export function syncRecord({ context, list, parent, input }: ListCall) {
  const { sync } = list
  if (!sync) throw notFound('This list takes in no records.')
  const { requestId } = input
  if (requestId !== undefined && !(typeof requestId === 'string' && isKey(requestId)))
    throw invalid('The request id must be a text.')
  const memory = requestId && `_requests/${context.uid}/${requestId}`

  return context.store.transaction(() => {
    const known = memory ? linkIn({ known: context.store.read(memory) ?? {} }, 'known') : null
    const link: Link | null = sync(context, parent, known ? { ...input, id: known.id } : input)
    if (memory && link && !known) context.store.write([[memory, link]])
    const record = readLinked(context, link)
    return record && link ? showRecord(context, link, record) : null
  })
}
