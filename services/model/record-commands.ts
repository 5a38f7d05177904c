/*
 * Translates the method name of a queued command into a function that carries it out on a record.
 * Apart from delete, the name holds both the collection and the action, and a name that fits
 * neither gives null. Nothing is read or written before the returned function is called.
 */
import type { Command } from './feature'
import { readId } from './input'
import { linkTo } from './links'
import type { Model } from './model'
import {
  changeRecord,
  changeStatus,
  collectionOf,
  createRecord,
  deleteRecord,
  demand,
} from './records'

/**
 * The collection's part is matched as short as possible. Otherwise "projects/status/update" would
 * be read as an update of "projects/status".
 */
const NAME = /^(.+?)\/(create|update|status\/update|acl\/update)$/

/** The commands that every collection has, as the queue names them. */
export function recordCommand(model: Model, method: string): Command | null {
  // Here the collection comes with the input instead of the method, so an unknown one throws only
  // when the command runs.
  if (method === 'delete')
    return (context, { collection, id }) =>
      deleteRecord(context, linkTo(collectionOf(context, collection).name, readId(id)))

  // Without a match the name is empty, finds no collection and ends in null.
  const [, name = '', action] = method.match(NAME) ?? []
  const collection = model.collections.get(name)
  if (!collection) return null
  const { idName = 'id' } = collection
  switch (action) {
    case 'create':
      return (context, input) => ({ [idName]: createRecord(context, collection, input) })
    case 'update':
      return (context, input) => changeRecord(context, collection, readId(input.id), input)
    case 'status/update':
      return (context, input) => changeStatus(context, collection, readId(input[idName]), input)
    default:
      // The access list is worked out at every request, so only its version needs renewing.
      return (context, input) => {
        const id = readId(input.id)
        // Whoever may not read the record gets an error here, before anything is written.
        demand(context, linkTo(name, id), 'read')
        const version = context.store.read(`_permissions-cache-versions/${name}`)
        context.store.write([[`${name}-meta/${id}/acl/${context.uid}/_version`, version]])
      }
  }
}
