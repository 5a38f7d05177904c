/*
 * Shows each of a member's invitations as something to answer, and takes the answer back. The
 * entries are not stored here: the list, the right to read and the answering all go to
 * `user-invites/<id>`, whose id the entry shares. The same builder serves the list and the route,
 * so both agree on which answers are open at that moment. Accepting and declining go on to the
 * command 'organizations/invites/response', after which the entry is built again from the store
 * for the reply.
 */
import {
  type Branch,
  type Command,
  type Context,
  denied,
  type Feature,
  invalid,
  isBranch,
  type ListEntry,
  linkIn,
  linksIn,
  linkTo,
  nameOf,
  nobody,
  readId,
  showRecord,
  type Value,
} from '../model'
import { findOpenCode, openInvitation } from './invitations'

const TODOS = 'user-todo-messages'
const TEXTS = 'organizations.invites.invitee'

/** So long an answer can be read on the home. */
const ANSWER_LIFE = 3600_000

/**
 * Without an outcome the spread adds nothing, so such an action has no selectedMsg key at all.
 * With 'accepted' as outcome, selectedMsg becomes
 * 'organizations.invites.invitee.accepted.message'.
 */
const answer = (id: string, type: string, outcome?: string) => ({
  id,
  type,
  msg: `action.${id}.label`,
  ...(outcome && { selectedMsg: `${TEXTS}.${outcome}.message` }),
})

/**
 * The keys are what a client sends as selectedAction. The values of ANSWERS must be among them,
 * because outcomeOf looks them up here without a check.
 */
const CHOICES = {
  decline: answer('decline', 'no', 'declined'),
  accept: answer('accept', 'yes', 'accepted'),
}
/**
 * Leads from the status of an invitation back to the answer that caused it. A status that isn't
 * listed, such as 'cancelled', counts as unanswered.
 */
const ANSWERS: Record<string, string> = { accepted: 'accept', rejected: 'decline' }

/** An invitation as something that its member has to decide; null once there is nothing to it. */
function toMessage(context: Context, id: string): ListEntry | null {
  const invite = context.store.read(`user-invites/${id}`)
  if (!isBranch(invite)) return null
  const organization = linkIn(invite, 'organization')
  const inviter = linkIn(invite, 'inviter')
  const status = String(invite.status)
  const isCancelled = status === 'cancelled'
  const selectedAction = ANSWERS[status] ?? null
  // Only an answered invitation runs out: while selectedAction is null, its age doesn't matter.
  // One that was accepted 59 minutes ago is still shown, one from 61 minutes ago is not.
  const isOver = selectedAction && Date.now() - Number(invite.lastUpdated) > ANSWER_LIFE
  if (isOver || invite.isRead === true) return null
  const record = {
    type: isCancelled ? 'invite_cancelled' : 'invite',
    msg: isCancelled ? `${TEXTS}.cancelled.message` : outcomeOf(selectedAction),
    data: {
      inviter: { value: inviter && nameOf(context, inviter) },
      organization: { value: organization && nameOf(context, organization) },
    },
    target: organization,
    date: invite.dateCreated,
    actions: isCancelled ? { ok: answer('ok', 'ok') } : CHOICES,
    selectedAction,
  }
  // The entry takes the id of the invitation, which is how the read right and `decide` find their
  // way back to it.
  return { ...linkTo(TODOS, id), record: record as unknown as Branch }
}

/** As the app says it in English, to be searched. */
const sayInvitation = (data?: Value) => {
  const [inviter, organization] = ['inviter', 'organization'].map((name) => {
    const held = isBranch(data) ? data[name] : undefined
    return isBranch(held) ? held.value : ''
  })
  return `You have been invited by ${inviter} to join ${organization}.`
}

/**
 * Null has to be sorted out first, as CHOICES has no entry for a question that is still open.
 */
const outcomeOf = (action: string | null) =>
  action === null ? `${TEXTS}.message` : CHOICES[action as keyof typeof CHOICES].selectedMsg

/** Takes the answer of the member; a cancelled invitation is only to be read. */
const decide: Command = (context, { id: given, selectedAction }) => {
  const id = readId(given)
  const { store, uid, model } = context
  const invite = store.read(`user-invites/${id}`)
  // A missing invitation and somebody else's get the same refusal, so the reply doesn't tell which
  // ids exist.
  if (!isBranch(invite) || linkIn(invite, 'user')?.id !== uid) throw denied()
  const current = toMessage(context, id)
  const actions = current?.record?.actions
  // Only what the entry offers right now is taken: 'accept' and 'decline', or just 'ok' once it is
  // cancelled. Object.hasOwn keeps inherited names such as 'toString' from passing as answers.
  if (!isBranch(actions) || !Object.hasOwn(actions, String(selectedAction))) {
    // It was cancelled while the question was on the screen: there they read that.
    if (current?.record && Object.hasOwn(CHOICES, String(selectedAction)))
      return showRecord(context, current, current.record)
    throw invalid('There is no such answer.')
  }
  // Only a cancelled invitation offers 'ok', so no open question can be put away like this. From
  // then on isRead makes toMessage give null, and the entry leaves the list.
  if (selectedAction === 'ok') {
    store.write([[`user-invites/${id}/isRead`, true]])
    return ''
  }
  const status = selectedAction === 'accept' ? 'accepted' : 'rejected'
  // A device that heard no reply answers again.
  if (invite.status !== status)
    model.commands.get('organizations/invites/response')?.(context, { inviteId: id, status })
  // `invite` was read before the command ran, so the entry is built anew to show the status as it
  // is now.
  const message = toMessage(context, id)
  return message?.record ? showRecord(context, message, message.record) : ''
}

export const todoMessages: Feature = {
  collections: [
    {
      // Made of the member's invitations when it is asked for.
      name: TODOS,
      fields: {},
      rights: {
        // The message has no record to judge by, so the right follows the invitation with the same
        // id.
        read: ({ store, uid }, _message, id) =>
          linkIn(store.read(`user-invites/${id}`), 'user')?.id === uid,
        create: nobody,
        update: nobody,
        delete: nobody,
      },
    },
  ],
  lists: [
    {
      path: TODOS,
      // toMessage gives null for what is over or read; the empty array makes flatMap drop it.
      entries: (context) =>
        linksIn(context.store, linkTo('users', context.uid), 'invites', 'user-invites').flatMap(
          ({ id }) => toMessage(context, id) ?? [],
        ),
      named: (_store, { data }) => ({ text: sayInvitation(data) }),
      searched: ['text'],
    },
  ],
  routes: { [`POST /${TODOS}/_sync`]: decide },
  samples: ({ as, run }) => {
    const { organizationId: organization } = run(
      'organizations/create',
      { name: 'Dales Path Wardens', description: 'Gates, stiles and signposts, twice a year.' },
      'power_user',
    )
    // The order matters: the organization gives the id that the invitation names, and the code can
    // only be found by e-mail address once the invitation has been sent.
    for (const role of ['owner', 'user'] as const) {
      const { store, uid } = as(role)
      const inviteeEmail = String(store.read(`users/${uid}/email`))
      run(
        'organizations/invites/send',
        { data: { inviteeEmail, inviteeRoleId: 'user', organization } },
        'power_user',
      )
      // They have followed the letter, and not decided yet.
      openInvitation(as(role), findOpenCode(store, inviteeEmail))
    }
  },
}
