import type { Middleware } from 'redux'
import { maskSecrets } from '~/core-utilities/logging/mask-secrets'
import type { ReduxAction } from '~/state/action'

/** Writes every action to the console. Its payload is copied, without secrets, when looked at. */
export const actionLogger: Middleware = () => (next) => (action) => {
  const { type, payload, meta } = action as ReduxAction
  console.groupCollapsed(`action ${type}`)
  console.info({
    type,
    get payload() {
      return maskSecrets(payload)
    },
    get meta() {
      return maskSecrets(meta)
    },
  })
  console.groupEnd()
  return next(action)
}
