import { filter, firstValueFrom, map, of, timeout } from 'rxjs'
import { isUser } from '~/personnel/people-record'
import { organizationPeople } from '~/personnel/store/organization-people'
import { ViewMode } from '~/state/enums'
import type { ListStore } from '~/state/lists/list-turns'
import type { Organization } from './members'

/** In ms: on a dead line the invitations themselves tell that they could not be sent. */
const LONGEST_READING = 10_000

/** Whoever is a member already needs no invitation. */
export const readMemberAddresses = (store: ListStore, organization: Organization) =>
  firstValueFrom(
    organizationPeople.watch(store, organization.$id).pipe(
      filter(({ mode, hasMore }) => mode === ViewMode.SUCCESS && !hasMore),
      timeout({ first: LONGEST_READING, with: () => of({ list: {} }) }),
      map(
        ({ list }) =>
          new Set(
            Object.values(list)
              .filter(isUser)
              .map(({ email }) => String(email).toLowerCase()),
          ),
      ),
    ),
  )
