import type { Command } from '../feature'
import { readId } from '../input'
import { linkTo } from '../links'
import type { Model } from '../model'
import { accessCommand } from '../rights/private-access'
import { collectionOf, demand } from './find-record'
import { changeRecord, createRecord, deleteRecord } from './records'
import { changeStatus } from './statuses'

const NAME = /^(.+?)\/(create|update|status\/update|acl\/update|members\/(change|remove)-(\w+))$/

/** The commands that every collection has, as the queue names them. */
function recordCommand(model: Model, method: string): Command | null {
  if (method === 'delete')
    return (context, { collection, id, isOpen }) =>
      deleteRecord(
        context,
        linkTo(collectionOf(context, collection).name, readId(id)),
        isOpen === true,
      )

  const [, name = '', action, change = '', target = ''] = method.match(NAME) ?? []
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
    case 'acl/update':
      // The access list is worked out at every request, so only its version needs renewing.
      return (context, input) => {
        const id = readId(input.id)
        demand(context, linkTo(name, id), 'read')
        const version = context.store.read(`_permissions-cache-versions/${name}`)
        context.store.write([[`${name}-meta/${id}/acl/${context.uid}/_version`, version]])
      }
    default:
      return accessCommand(collection, change, target)
  }
}

/** What a method of the queue does: a feature's own command, or one that every collection has. */
export const commandOf = (model: Model, method: string) =>
  model.commands.get(method) ?? recordCommand(model, method)
