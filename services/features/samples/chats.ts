/*
 * Fills tasks and projects with sample conversations. For each chat the linked record is found by
 * name, its conversation is opened, and the messages are posted in list order, each as the role
 * that wrote it. The records must exist beforehand, since they are looked up and not made here.
 */
import { linkTo, type Role, type SampleCompany } from '../../model'

interface SampleChat {
  collection: string
  name: string
  /** The first word of a text may be "@" and a member's role, who is then named there. */
  messages: [by: Role, text: string, mention?: Role][]
}

const CHATS: SampleChat[] = [
  {
    collection: 'tasks',
    name: 'Check the delivered bracing against the drawing',
    messages: [
      ['user', 'Two angles have another hole pattern than the drawing. Photos are up.'],
      ['power_user', ' please send them back with the lorry on Monday.', 'user'],
      ['user', 'Done. The driver has signed: https://files.orlin.example/note-204'],
      ['owner', 'Thank you both. I tell the supplier.'],
      ['user', ' the new angles are here. I start with the lower third.', 'owner'],
    ],
  },
  {
    collection: 'projects',
    name: 'Mast strengthening 2026',
    messages: [
      ['admin', 'The road to Scar Top is closed from Wednesday on. Take the farm track.'],
      ['owner', 'Good. Who tells the farmer?'],
      ['power_user', 'I do. He wants a call the evening before.'],
    ],
  },
  {
    collection: 'projects',
    name: 'Coast lights to LED',
    messages: [
      ['owner', 'Do we have the new lamps?'],
      ['power_user', 'They are in the store at Heysham.'],
    ],
  },
]

/** What members wrote to each other, some of it unread. */
export function addChats({ run, as, find, profileOf }: SampleCompany) {
  // Reads the name through the store of the member concerned, so the mention carries the name that
  // the personnel record holds.
  const nameOf = (role: Role) => String(as(role).store.read(`personnel/${profileOf(role)}/name`))
  for (const { collection, name, messages } of CHATS) {
    const { id } = linkTo(collection, find(collection, name))
    // Comes before the posts, which use the same record id as their conversation.
    run('chat/linked/create', { id, collection }, 'admin')
    for (const [by, text, mention] of messages) {
      // The token opens the message, hence idx 0 below, and texts with a mention begin with a
      // space to part it from the name. Without a mention, `?? ''` keeps the word "undefined" out
      // of the message.
      const token = mention && `@${nameOf(mention)}`
      const callouts = mention && [
        { token, id: profileOf(mention), collection: 'personnel', idx: 0 },
      ]
      run('chat/post', { conversation: id, message: `${token ?? ''}${text}`, callouts }, by)
    }
  }
}
