import { createHash, randomBytes } from 'node:crypto'
import type { Store } from '../data/store'
import { type Branch, isBranch } from '../data/value'
import type { Context } from '../model/feature'
import { ServiceError } from '../model/service-error'
import { hashPassword, isPassword } from './passwords'

const MOST_FAILURES = 10
const BLOCKED_FOR = 5 * 60_000
/** No password has this hash; asking for it takes as long as asking for a real one. */
const NO_HASH = `${'A'.repeat(22)}.${'A'.repeat(43)}`

const SECRETS = '_accounts'
const fingerprint = (text: string) => createHash('sha256').update(text).digest('base64url')
const accountOf = (email: string) =>
  `${SECRETS}/by-email/${fingerprint(email.trim().toLowerCase())}`
const refreshPath = (token: string) => `${SECRETS}/refresh-tokens/${fingerprint(token)}`

const ERAS = `${SECRETS}/eras/`
const eraPath = (uid: string) => ERAS + uid
/** Whether a change of this path ends somebody's tokens. */
export const isEra = (path: string) => path.startsWith(ERAS)

/** What the signed tokens of a user carry: a new password begins a new era. */
export const eraOf = (store: Store, uid: string) => Number(store.read(eraPath(uid)) ?? 0)

/** Signs every device of a user out. */
const beginEra = (store: Store, uid: string) => [
  [eraPath(uid), eraOf(store, uid) + 1] as const,
  ...Object.entries(store.read(`${SECRETS}/refresh-tokens`) ?? {})
    .filter(([, owner]) => owner === uid)
    .map(([key]) => [`${SECRETS}/refresh-tokens/${key}`, null] as const),
]

const refused = (description: string, code: string) =>
  new ServiceError(401, description, code, { description })

export function addAccount(store: Store, uid: string, email: string, hash: string) {
  const place = accountOf(email)
  if (store.read(place) !== null)
    throw new ServiceError(409, 'There is an account with this e-mail address.', undefined, {
      fieldErrors: [{ field: 'email', code: 'onboarding.join.email.taken.message' }],
    })
  store.write([[place, { uid, hash }]])
}

/** That of the mailed password that somebody has entered. */
async function findHash(password: string, { nextHash, earlierHash }: Branch) {
  for (const hash of [nextHash, earlierHash])
    if (hash !== undefined && (await isPassword(password, String(hash)))) return hash
  return undefined
}

/** Who may sign in, and with what. */
export class Accounts {
  private readonly attempts = new Map<string, { count: number; last: number }>()

  /** The user behind an e-mail address and password. */
  async check(store: Store, email: string, password: string): Promise<string> {
    const place = accountOf(email)
    const account = store.read(place)
    const { uid, hash, ...mailed } = isBranch(account) ? account : { uid: '', hash: NO_HASH }
    // Nobody guesses one from the mail, and whoever asked for it may have been blocked before.
    const next = await findHash(password, mailed)
    // Whoever needs a new password may have lost a device that is still signed in.
    if (next) store.write([[place, { uid, hash: next }], ...beginEra(store, String(uid))])
    else this.countAttempt(place)
    if (next || (await isPassword(password, String(hash)))) {
      this.attempts.delete(place)
      return String(uid)
    }
    throw refused('Wrong email or password.', 'access_denied')
  }

  /** Counted before the answer is known, or many guesses at once would slip through. */
  private countAttempt(place: string) {
    const { count, last } = this.attempts.get(place) ?? { count: 0, last: 0 }
    const recent = Date.now() - last < BLOCKED_FOR ? count : 0
    if (recent >= MOST_FAILURES) throw refused('user is blocked', 'unauthorized')
    this.attempts.set(place, { count: recent + 1, last: Date.now() })
  }

  /**
   * Sends a new password, which holds from its first use; until then the old one does. Whoever asks again
   * because the mail is slow gets two, and may use either.
   */
  async renewPassword({ store, sendMail }: Context, email: string) {
    const place = accountOf(email)
    if (store.read(place) === null) return
    const password = randomBytes(9).toString('base64url')
    const hash = await hashPassword(password)
    store.write([
      [`${place}/earlierHash`, store.read(`${place}/nextHash`)],
      [`${place}/nextHash`, hash],
    ])
    sendMail(email, `Your new password: ${password}`)
  }

  /** A token that keeps a phone signed in for as long as it isn't taken back. */
  issueRefreshToken(store: Store, uid: string) {
    const token = randomBytes(32).toString('base64url')
    store.write([[refreshPath(token), uid]])
    return token
  }

  userOfRefreshToken(store: Store, token: string) {
    const uid = store.read(refreshPath(token))
    return typeof uid === 'string' ? uid : null
  }
}
