import { _getProvider, type FirebaseApp } from 'firebase/app'

declare module 'firebase/app' {
  /** The library's own packages find each other's services by it. */
  export function _getProvider(
    app: FirebaseApp,
    name: 'heartbeat',
  ): { getImmediate(): { getHeartbeatsHeader(): Promise<string> } }
}

/**
 * The library counts its days of use in an indexed store, and signs nobody in before that has answered.
 * A store that is stuck never does.
 */
export function skipUsageCount(app: FirebaseApp) {
  _getProvider(app, 'heartbeat').getImmediate().getHeartbeatsHeader = async () => ''
}
