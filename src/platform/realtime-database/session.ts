import type { FirebaseApp } from 'firebase/app'
import {
  type Auth,
  connectAuthEmulator,
  initializeAuth,
  inMemoryPersistence,
  signInWithCustomToken,
  signOut,
} from 'firebase/auth'

const RETRY_DELAY = 2000

export interface DatabaseSession {
  /**
   * Waits for a network as long as there is none: an app that starts offline keeps its member. Whoever
   * cannot wait says how often it may fail in spite of a network. The sign-in lives as long as the
   * page, and is stored nowhere.
   */
  signIn(customToken: string, mostFailures?: number): Promise<{ uid: string }>
  signOut(): Promise<void>
}

/** The library says so of an answer too that it cannot read. */
const gotNoAnswer = (error: unknown) =>
  (error as { code?: string } | null)?.code === 'auth/network-request-failed'

const isOffline = () => globalThis.navigator?.onLine === false

/** `onWait` hears of each attempt that found no network. */
export function openSession(
  app: FirebaseApp,
  ownHost: string | null,
  onWait: () => void,
): DatabaseSession {
  const auth: Auth = initializeAuth(app, { persistence: inMemoryPersistence })
  if (ownHost) connectAuthEmulator(auth, ownHost, { disableWarnings: true })
  let latest = 0
  let hasLeft = false

  return {
    async signIn(customToken, mostFailures = Number.POSITIVE_INFINITY) {
      latest += 1
      const mine = latest
      hasLeft = false
      let failures = 0
      for (;;) {
        try {
          const { user } = await signInWithCustomToken(auth, customToken)
          if (mine === latest) return { uid: user.uid }
          if (hasLeft) await signOut(auth)
          throw new Error('Somebody has signed in or out since')
        } catch (error) {
          if (!isOffline()) failures += 1
          if (!gotNoAnswer(error) || failures >= mostFailures) throw error
          onWait()
          await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY))
          // Another member may have signed in since, or this one out.
          if (mine !== latest) throw error
        }
      }
    },
    signOut() {
      latest += 1
      hasLeft = true
      return signOut(auth)
    },
  }
}
