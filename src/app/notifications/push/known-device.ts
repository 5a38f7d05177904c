import type { PushToken } from '~/auth/domain/user'
import { buildLogger } from '~/core-utilities/logger'
import { authCacheService } from '~/core-utilities/storage'

/** What the server was last told: in the browser the address of its subscription. */
const KEY = 'device_push_token'

const logger = buildLogger('push-notifications')

const getText = (token: PushToken | null) =>
  typeof token === 'string' ? token : token?.token || token?._token

type RemoveToken = (userId: string, token: PushToken) => PromiseLike<unknown>

interface Adding {
  token: PushToken
  /** The server's answer, once it has been asked. */
  answer?: PromiseLike<unknown>
}

/** In ms. A logout waits hardly longer, and afterwards nobody may take the device off the list. */
const LONGEST_WAIT = 2000

const inTime = (answer: PromiseLike<unknown>) =>
  new Promise<void>((resolve) => {
    const go = () => resolve()
    answer.then(go, go)
    setTimeout(go, LONGEST_WAIT)
  })

/** The server's list of the devices that a member gets pushes on, as far as this one is concerned. */
export class KnownDevice {
  private adding: Adding | null = null

  constructor(private readonly remove: RemoveToken) {}

  /** Puts the device on the list, unless it stands there already; fails when the server does. */
  async add(userId: string, token: PushToken, send: () => PromiseLike<unknown>) {
    const adding: Adding = { token }
    // Push may be switched off, or the member gone, at any time.
    const isWanted = () => this.adding === adding
    this.adding = adding
    const known = await this.read()
    if (!isWanted() || getText(known) === getText(token)) return
    if (known) {
      logger.debug('Device push token changed')
      this.remove(userId, known).then(null, (err) =>
        logger.warn({ err }, 'The former push token was not removed'),
      )
    }
    adding.answer = send()
    await adding.answer
    if (!isWanted()) return
    this.adding = null
    await authCacheService
      .setItem(KEY, token)
      .catch((err) => logger.error({ err }, 'Failed to save push notification subscription'))
  }

  /** Takes the device off the list. What fails is only logged, and can be tried again. */
  async forget(userId: string) {
    const { adding } = this
    this.adding = null
    const token = adding?.answer ? adding.token : await this.read()
    if (!token || !getText(token)) return null
    const remove = async () => this.remove(userId, token)
    const outcomes = await Promise.allSettled([
      remove(),
      // What is still being added may come after the first removal.
      adding?.answer && inTime(adding.answer).then(remove),
    ])
    const failure = outcomes.find((outcome) => outcome.status === 'rejected')
    if (failure) {
      logger.error({ err: failure.reason }, 'Failed to unregister for push notifications')
      return null
    }
    await authCacheService
      .removeItem(KEY)
      .catch((err) => logger.warn({ err }, `"${KEY}" could not be removed`))
    return null
  }

  private read() {
    return authCacheService.getItem<PushToken>(KEY).catch(() => null)
  }
}
