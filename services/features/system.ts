import { isBranch } from '../data/value'
import type { Feature } from '../model/feature'
import { isMember } from '../model/permissions'

const VERSION = '1.2.1'
const everywhere = (version: string) => ({ ios: version, android: version, web: version })

const anyone = () => true

/** What the app asks of the server before and besides all features. */
export const system: Feature = {
  records: {
    '_client-version': { minimum: everywhere(VERSION), available: everywhere(VERSION) },
  },
  nodes: [
    { path: '_client-version', read: anyone },
    { path: 'api-key-chain/current-keys', read: ({ uid }) => uid !== '' },
    {
      path: 'application-permissions/:org',
      read: (context, { org = '' }) => isMember(context, org),
    },
    { path: '_model-state-cache/:key', read: ({ uid }) => uid !== '' },
    {
      path: '_debug_data_/:key',
      write: ({ uid }, _keys, after, before) => uid !== '' && before === null && !isBranch(after),
    },
  ],
  openRoutes: {
    'GET /server-status': () => ({ status: 'ok' }),
  },
  routes: {
    'POST /error-log/_batch': () => ({}),
    'POST /users/app-info': () => ({}),
  },
}
