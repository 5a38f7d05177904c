import { firstValueFrom, map, of, switchMap, timeout } from 'rxjs'
import { childrenOf, whenFilled } from '~/domain/realtime'
import { INVITE_STATUS } from '~/organizations/invite-status'
import type { Invite, Organization } from './members'

/** In ms: on a dead line the invitation itself tells that it could not be sent. */
const LONGEST_READING = 2500

/** The invitations that nobody has answered yet, by their addresses: nobody gets a second one. */
export function readOpenInvites(organization: Organization) {
  const invites = organization.$getInvitesList()
  return firstValueFrom(
    whenFilled(invites).pipe(
      timeout({ first: LONGEST_READING, with: () => of(invites) }),
      switchMap((list) => list.$toObservable({ throttle: 0, loadItems: true })),
      map((list) => {
        // On a slow line the address may come later than its record.
        const open = childrenOf(list).filter(
          ({ inviteeEmail, status }) => inviteeEmail && !INVITE_STATUS.complete(status),
        )
        return new Map(
          open.map((invite): [string, Invite] => [invite.inviteeEmail.toLowerCase(), invite]),
        )
      }),
    ),
  )
}

/** Colleagues may cancel it meanwhile, and the invited person may answer it. */
export async function saveInvite(invite: Invite) {
  const assertOpen = () => {
    const { status } = invite
    if (INVITE_STATUS.complete(status)) throw { code: `invite.status.${status}.label` }
  }
  assertOpen()
  try {
    await invite.$save()
  } catch (err) {
    // The database names no reason, but has told the new status before it refuses.
    assertOpen()
    throw err
  }
}

/** Has an open invitation say what somebody has entered for the same address since. */
export async function renewInvite(
  invite: Invite,
  entered: Partial<Pick<Invite, 'inviteeName' | 'inviteeRole'>>,
) {
  Object.assign(invite, entered)
  if (!invite.$isDirty()) return
  try {
    await saveInvite(invite)
  } catch (err) {
    invite.$revert()
    throw err
  }
}
