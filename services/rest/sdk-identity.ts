import type { Store } from '../data/store'
import type { Tokens, TokenUse } from '../identity/tokens'
import type { Answer, Call } from './call'
import { readJson } from './call'

const SIGN_IN = 'identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken'
const LOOK_UP = 'identitytoolkit.googleapis.com/v1/accounts:lookup'
const RENEW = 'securetoken.googleapis.com/v1/token'

const refused = (message: string): Answer => ({
  status: 400,
  body: { error: { code: 400, message, errors: [{ message, domain: 'global' }] } },
})

/** The sign-in to the database as its client library asks for it. */
export class SdkIdentity {
  constructor(
    private readonly store: Store,
    private readonly tokens: Tokens,
    /** How long a database session lasts before the library renews it, in seconds. */
    private readonly lifetime: () => number,
  ) {}

  answer({ path, body }: Call): Answer {
    switch (path.join('/')) {
      case SIGN_IN: {
        const { token } = Object(readJson(body))
        const uid = this.userOf('database-sign-in', token)
        if (!uid) return refused('INVALID_CUSTOM_TOKEN')
        return { status: 200, body: { ...this.session(uid), isNewUser: false } }
      }
      case LOOK_UP: {
        const { idToken } = Object(readJson(body))
        const claims = this.tokens.read('database', idToken)
        if (!claims) return refused('INVALID_ID_TOKEN')
        return { status: 200, body: { users: [{ localId: claims.sub, customAuth: true }] } }
      }
      case RENEW: {
        const token = new URLSearchParams(body).get('refresh_token')
        const uid = this.userOf('database-renewal', token)
        if (!uid) return refused('TOKEN_EXPIRED')
        const { idToken, refreshToken, expiresIn } = this.session(uid)
        return {
          status: 200,
          body: {
            access_token: idToken,
            id_token: idToken,
            refresh_token: refreshToken,
            expires_in: expiresIn,
            token_type: 'Bearer',
            user_id: uid,
          },
        }
      }
      default:
        return refused('OPERATION_NOT_ALLOWED')
    }
  }

  /** Whom a token lets begin a session, or go on with one. */
  private userOf(use: TokenUse, token: unknown) {
    const claims = this.tokens.read(use, token)
    return claims && this.store.read(`users/${claims.sub}`) !== null ? claims.sub : null
  }

  private session(uid: string) {
    const lifetime = Math.min(this.lifetime(), LONGEST_SESSION)
    return {
      idToken: this.tokens.issue('database', uid, lifetime, { user_id: uid }),
      refreshToken: this.tokens.issue('database-renewal', uid, RENEWABLE_FOR),
      expiresIn: String(Math.max(lifetime, SHORTEST_TOLD)),
    }
  }
}

/** The library's timer cannot wait for weeks: it would renew the session without pause. */
const LONGEST_SESSION = 3600
/** The library renews a session five minutes early, and one that ends sooner without pause. */
const SHORTEST_TOLD = 600
const RENEWABLE_FOR = 30 * 24 * 3600
