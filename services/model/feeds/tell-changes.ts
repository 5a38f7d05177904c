import { type Branch, isSame } from '../../data/value'
import type { Context, FeedEvent, Input, Link } from '../feature'
import { follow } from '../links'
import { isSeenWith } from '../rights/permissions'
import { doer, feedsOfFollowers, feedsOfStatus, named, nameOf, tell } from './tell'

const toldOf = ({ model }: Context, link: Link | null) =>
  link ? model.collections.get(link.collection)?.told : undefined

/** In the feed of what a record is part of, where that has one. Tells whether it has. */
function tellAbove(context: Context, item: Link, record: Branch, isNew: boolean) {
  const collection = context.model.collections.get(item.collection)
  const above = collection?.partOf ? follow(collection, record, collection.partOf) : null
  const messages = toldOf(context, above)?.messages
  const { child } = collection?.told ?? {}
  const word = typeof child === 'function' ? child(record) : child
  if (!above || !messages || !word) return false
  const [action, msg] = isNew
    ? // One text serves all that have parts.
      ['create', 'projects.create.child.message']
    : ['delete', `${messages}.delete.child.message`]
  // Not everybody who reads that feed may know of a private record.
  const feeds = isSeenWith(context, item, above) ? undefined : feedsOfFollowers(context, item)
  tell(
    context,
    {
      type: `${action}_child`,
      msg,
      data: {
        user: doer(context),
        type: { msg: word },
        child: isNew ? named(context, item) : { value: nameOf(context, item) },
      },
      feedable: above,
    },
    feeds,
  )
  return true
}

export function tellCreation(context: Context, item: Link, record: Branch) {
  const told = toldOf(context, item)
  if (!told || told.isSilent?.(record)) return
  const event = told.creation?.(context, record) ?? {
    type: 'create_instance',
    msg: `${told.messages}.create.message`,
    data: { name: nameOf(context, item), createdBy: doer(context) },
  }
  // Whoever follows both hears of it once.
  const feeds = tellAbove(context, item, record, true) ? [item] : undefined
  if (told.messages) tell(context, { ...event, feedable: item }, feeds)
}

/** Before the record goes: its name is told. */
export const tellDeletion = (context: Context, item: Link, record: Branch) =>
  tellAbove(context, item, record, false)

export function tellUpdate(
  context: Context,
  item: Link,
  before: Branch,
  after: Branch,
  { status: given, comment }: Input,
) {
  const { messages, properties = {}, about } = toldOf(context, item) ?? {}
  const subject = about?.(context.store, after)
  const records = subject ? { feedable: subject, feedTarget: item } : { feedable: item }
  const say = (event: Omit<FeedEvent, 'feedable'>, feeds = feedsOfFollowers(context, item)) =>
    tell(context, { ...event, ...records }, [item, ...feeds])
  const hasChanged = (field: string) => !isSame(before[field] ?? null, after[field] ?? null)
  if (!messages) return
  // The same status may come with a reason of somebody else.
  if (hasChanged('status') || (given && comment)) {
    const data = {
      c_status: after.status,
      p_status: before.status,
      changedBy: doer(context),
      comment: comment || null,
    }
    const msg = `${messages}.status.change${comment ? '.comment' : ''}.message`
    say({ type: 'status_change', msg, data }, feedsOfStatus(context, item, after))
  }
  for (const [field, property] of Object.entries(properties).filter(([name]) => hasChanged(name))) {
    const value = after[field]
    const [type, action] = value
      ? ['update_instance', 'update']
      : ['update_empty_instance', 'update.empty']
    // Of a new name the text leaves out the record's own, which is the new one by now.
    const own = field === 'name' ? '.self' : ''
    say({
      type,
      msg: `${messages}.${action}.message${own}`,
      data: { updatedBy: doer(context), property, value },
    })
  }
}
