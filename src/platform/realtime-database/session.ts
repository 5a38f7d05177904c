import type { FirebaseApp } from 'firebase/app'
import {
  type Auth,
  beforeAuthStateChanged,
  connectAuthEmulator,
  initializeAuth,
  inMemoryPersistence,
  signInWithCustomToken,
  signOut,
} from 'firebase/auth'
import { type Observable, Subject } from 'rxjs'

const RETRY_DELAY = 2000

export interface DatabaseSession {
  /**
   * Waits for a network as long as there is none: an app that starts offline keeps its member. Whoever
   * cannot wait says how often it may fail in spite of a network. The sign-in lives as long as the
   * page, and is stored nowhere.
   */
  signIn(customToken: string, mostFailures?: number): Promise<{ uid: string }>
  signOut(): Promise<void>
  /** Tells when the server gives the member no new tokens, as after a renewed password. */
  readonly refused$: Observable<void>
}

/** The library says so of an answer too that it cannot read. */
export const gotNoAnswer = (error: unknown) =>
  (error as { code?: string } | null)?.code === 'auth/network-request-failed'

const isOffline = () => globalThis.navigator?.onLine === false

/** `disconnect` is called whenever the server would refuse what the member asks, until they are signed in. */
export function openSession(
  app: FirebaseApp,
  ownHost: string | null,
  disconnect: () => void,
): DatabaseSession {
  const auth: Auth = initializeAuth(app, { persistence: inMemoryPersistence })
  if (ownHost) connectAuthEmulator(auth, ownHost, { disableWarnings: true })
  let latest = 0
  let hasLeft = false
  const refused$ = new Subject<void>()
  // The library signs out by itself whom it gets no new tokens for.
  beforeAuthStateChanged(auth, (user) => {
    if (user || hasLeft) return
    disconnect()
    refused$.next()
  })

  return {
    refused$,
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
          disconnect()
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
