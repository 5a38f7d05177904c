/*
 * Turns a call on a collection into a read or change of a single record, chosen by the method and
 * by how many path parts follow the collection's name. The input arrives already merged from query
 * and body, and ids pass through readId before they become links. assertSeen works apart from
 * this: it has to run before the change it guards, as it compares with the record as stored now.
 */
import { isBranch } from '../data/value'
import type { Context, Input } from '../model/feature'
import { readId } from '../model/input'
import { linkTo, pathTo } from '../model/links'
import { collectionOf, demand } from '../model/records/find-record'
import { changeRecord, createRecord, deleteRecord } from '../model/records/records'
import { showRecord } from '../model/records/show-record'
import { changeStatus } from '../model/records/statuses'
import { notFound, ServiceError } from '../model/service-error'
import type { Answer, Call } from './call'

/** What every collection answers, by its name and a record's id. */
export function answerRecordCall(call: Call, context: Context, input: Input): Answer {
  const { method, path, headers } = call
  const [name, ...rest] = path
  const collection = collectionOf(context, name)
  const done = (body: object = { status: 200 }): Answer => ({ status: 200, body })

  if (rest.length === 0 && method === 'POST')
    return done({ status: 200, id: createRecord(context, collection, input) })
  // The word stands before the id: PATCH /projects/status/p1 leaves rest as ['status', 'p1'].
  if (rest.length === 2 && rest[0] === 'status' && method === 'PATCH') {
    return done({ status: 200, ...changeStatus(context, collection, readId(rest[1]), input) })
  }
  // A GET of the bare collection ends here with 404, while a POST to an id goes on to the 405
  // below.
  if (rest.length !== 1) throw notFound('There is no such address.')

  const id = readId(rest[0])
  const link = linkTo(collection.name, id)
  switch (method) {
    case 'GET': {
      // With no branch stored there, the answer is an empty 200, given before demand checks any
      // rights.
      if (!isBranch(context.store.read(pathTo(link)))) return done({})
      const item = showRecord(context, link, demand(context, link, 'read'))
      return headers.etag === item.ETag ? { status: 304 } : done({ item })
    }
    case 'PATCH':
      changeRecord(context, collection, id, input)
      return done()
    case 'PUT':
      // PUT changes what exists and otherwise creates it; the path's id is spread last, so it wins
      // over one in the input.
      if (context.store.read(pathTo(link))) changeRecord(context, collection, id, input)
      else createRecord(context, collection, { ...input, id })
      return done({ status: 200, id })
    case 'DELETE':
      deleteRecord(context, link, input.isOpen === 'true')
      return done()
    default:
      throw new ServiceError(405, 'That can not be done here.')
  }
}

/** Refuses to change a record that is not any more what the caller has seen. */
export function assertSeen({ path: [name, id], headers }: Call, context: Context) {
  const link = linkTo(collectionOf(context, name).name, readId(id))
  const { ETag } = showRecord(context, link, demand(context, link, 'read'))
  if (headers['if-match'] !== ETag)
    throw new ServiceError(412, 'It has changed since.', 'failure.approved.message')
}
