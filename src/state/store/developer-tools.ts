import type { StoreEnhancer } from 'redux'
import { maskSecrets } from '~/core-utilities/logging/mask-secrets'

interface Settings {
  actionSanitizer(action: object): object
  stateSanitizer(state: { auth?: unknown }): object
}

interface BrowserWithTools {
  __REDUX_DEVTOOLS_EXTENSION__?: (settings: Settings) => StoreEnhancer
}

/** Shows the store in the browser's developer tools, where their extension is installed. */
export function findDeveloperTools(): StoreEnhancer[] {
  const connect = (globalThis as BrowserWithTools).__REDUX_DEVTOOLS_EXTENSION__
  if (!connect) return []
  return [
    connect({
      actionSanitizer: maskSecrets,
      // Only the sign-in keeps secrets in the state, and copying all of it would be slow.
      stateSanitizer: (state) => ({ ...state, auth: maskSecrets(state.auth) }),
    }),
  ]
}
