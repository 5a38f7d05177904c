import {
  catchError,
  concat,
  defer,
  EMPTY,
  ignoreElements,
  type Observable,
  type ObservableInput,
  of,
  race,
  timer,
} from 'rxjs'
import { buildLogger } from '~/auth/logger'
import { wipeDevice } from '~/core-utilities/storage'
import type { Services } from '~/platform/services'

const logger = buildLogger('epics')

const LONGEST_WAIT = 2500

export const ENDING_SERVICES = [
  '$viewSwitcher',
  'FirebaseUtil',
  'audioNotificationService',
  'mobilePushService',
  'unsentWork',
] as const

type EndingServices = Pick<Services, (typeof ENDING_SERVICES)[number]>

/** Gives what the next one waits for. */
type Ending = (services: EndingServices, userId: string | null) => ObservableInput<unknown>

const pauseDatabase: Ending = ({ FirebaseUtil }) => {
  FirebaseUtil.pause().catch((err) => logger.warn({ err }, 'The database could not be paused'))
  return EMPTY
}

const sayGoodbye: Ending = ({ audioNotificationService }) => {
  // Whether it can be heard is no matter of the logout.
  audioNotificationService.playLogout().catch(() => {})
  return EMPTY
}

const dropKeptPages: Ending = ({ $viewSwitcher }) => {
  try {
    $viewSwitcher.clearCache()
  } catch (err) {
    // The pages go with the reload at the latest.
    logger.warn({ err }, 'The kept pages could not be dropped')
  }
  return EMPTY
}

/** Takes the device off the member's list, for as long as a logout can wait. */
const endPush: Ending = ({ mobilePushService }, userId) => {
  if (!userId) return EMPTY
  return race(
    defer(() => mobilePushService.disablePush(userId)).pipe(catchError(() => of(null))),
    timer(LONGEST_WAIT),
  )
}

/** What outlives the emptying is for others. The member was asked about their own. */
const giveUpWork: Ending = ({ unsentWork }) => race(unsentWork.forget(), timer(LONGEST_WAIT))

/** What is not gone when the page reloads goes at the next start. */
const emptyDevice: Ending = (_services, userId) => {
  wipeDevice({ leaving: userId ?? undefined })
  return EMPTY
}

/** Whatever still listens hears nothing more, not even that it may not. */
const leaveDatabase: Ending = ({ FirebaseUtil }) => FirebaseUtil.pause()

/**
 * What ends with a session, in this order. All that runs by its tokens has ended before, in the turn
 * of the action itself: see `sessionEnds$`.
 */
const SESSION_ENDS = {
  /** The tokens have run out. The same member goes on from here, so device and page stay as they are. */
  expiry: [pauseDatabase],
  /** The member has left. Neither the device nor the page, which reloads, keeps anything of them. */
  logout: [sayGoodbye, dropKeptPages, endPush, giveUpWork, emptyDevice, leaveDatabase],
} satisfies Record<string, readonly Ending[]>

/** Completes when all has ended, or fails with the first that fails. */
export const endSession = (
  cause: keyof typeof SESSION_ENDS,
  services: EndingServices,
  userId: string | null,
): Observable<never> =>
  concat(...SESSION_ENDS[cause].map((end) => defer(() => end(services, userId)))).pipe(
    ignoreElements(),
  )
