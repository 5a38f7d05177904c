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
   * Waits for a network as long as there is none: an app that starts offline keeps its member. The
   * sign-in lives as long as the page, and is stored nowhere.
   */
  signIn(customToken: string): Promise<{ uid: string }>
  signOut(): Promise<void>
}

const hadNoNetwork = (error: unknown) =>
  (error as { code?: string } | null)?.code === 'auth/network-request-failed'

export function openSession(app: FirebaseApp, ownHost: string | null): DatabaseSession {
  const auth: Auth = initializeAuth(app, { persistence: inMemoryPersistence })
  if (ownHost) connectAuthEmulator(auth, ownHost, { disableWarnings: true })
  let latest = 0

  return {
    async signIn(customToken) {
      latest += 1
      const mine = latest
      for (;;) {
        try {
          const { user } = await signInWithCustomToken(auth, customToken)
          return { uid: user.uid }
        } catch (error) {
          if (!hadNoNetwork(error)) throw error
          await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY))
          // Another member may have signed in since, or this one out.
          if (mine !== latest) throw error
        }
      }
    },
    signOut() {
      latest += 1
      return signOut(auth)
    },
  }
}
