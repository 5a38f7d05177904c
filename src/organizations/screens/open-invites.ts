import { firstValueFrom, map, switchMap } from 'rxjs'
import { childrenOf, whenFilled } from '~/domain/realtime'
import { INVITE_STATUS } from '~/organizations/invite-status'
import type { Invite, Organization } from './members'

/** The invitations that nobody has answered yet, by their addresses: nobody gets a second one. */
export const readOpenInvites = (organization: Organization) =>
  firstValueFrom(
    whenFilled(organization.$getInvitesList()).pipe(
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
