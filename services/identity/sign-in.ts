/*
 * Builds the open routes for signing in, signing up and asking for a new password. They share one
 * Accounts object, so its count of attempts carries over from one request to the next. Signing in
 * with a password and signing up both end in `welcome`, which adds the profile to the tokens; a
 * refresh token only brings a new pair of tokens.
 */
import { pushId } from '../data/push-id'
import type { Store } from '../data/store'
import { profileOf, userRecords } from '../features/users'
import type { Feature, Input } from '../model/feature'
import { readText } from '../model/input'
import { isEmail, isLine } from '../model/ranges'
import { invalid } from '../model/service-error'
import { Accounts, addAccount } from './accounts'
import { hashPassword } from './passwords'
import type { Tokens } from './tokens'

const NAMES = ['displayName', 'firstName', 'lastName']

/** The sign-in paths of the API. The tokens' life, in seconds, is read anew at each sign-in. */
export function signInFeature(tokens: Tokens, lifetime: () => number): Feature {
  const accounts = new Accounts()
  const issueTokens = (uid: string) => ({
    idToken: tokens.issue('api', uid, lifetime()),
    firebaseToken: tokens.issue('database-sign-in', uid, lifetime(), { uid, d: { uid } }),
  })
  const welcome = (store: Store, uid: string, { scope }: Input) => ({
    profile: profileOf(store, uid),
    ...issueTokens(uid),
    // Only a device that stays signed in asks for a token that outlives the others.
    ...(readText(scope).includes('offline_access') && {
      refreshToken: accounts.issueRefreshToken(store, uid),
    }),
  })

  return {
    openRoutes: {
      'POST /auth/token': async ({ store }, input) => {
        // Has to return before the password check, since such a request is judged by its token
        // alone. An unknown token gets an empty answer, not an error.
        if (input.grantType === 'refreshToken') {
          const uid = accounts.userOfRefreshToken(store, readText(input.refreshToken))
          return uid ? issueTokens(uid) : {}
        }
        // Throws when the password is wrong or the address is blocked, so `welcome` only runs for
        // a user who was found.
        const uid = await accounts.check(store, readText(input.username), readText(input.password))
        return welcome(store, uid, input)
      },

      'POST /auth/signup': async ({ store }, input) => {
        const profile = (input.profile ?? {}) as Input
        // Trimmed once here, so that the check, the account and the records all use the same
        // address.
        const email = readText(profile.email).trim()
        const password = readText(profile.password)
        if (!isEmail(email))
          throw invalid('This is no e-mail address.', 'email', {
            code: 'onboarding.join.email.invalid.message',
          })
        if (!NAMES.every((name) => isLine(readText(profile[name]))))
          throw invalid('No name is that long.')
        if (password.length < 6 || password.length > 64)
          throw invalid('A password has 6 to 64 characters.')
        if (profile.acceptTosAndPrivacy !== true)
          throw invalid('The terms of service must be accepted.')

        // Hashing is asynchronous and the callback of the transaction is not, so the hash has to
        // be ready beforehand.
        const hash = await hashPassword(password)
        const uid = pushId()
        store.transaction(() => {
          // Goes first because it throws when the address is taken, and then no user records are
          // written.
          addAccount(store, uid, email, hash)
          // `email` comes after the spread to replace the untrimmed address in the profile.
          store.write(userRecords(uid, { ...profile, email }))
        })
        return welcome(store, uid, input)
      },

      // Answers the same for every address: which ones are known is nobody's business.
      'POST /auth/reset-password': (context, input) =>
        accounts.renewPassword(context, readText(input.email)),
    },
  }
}
