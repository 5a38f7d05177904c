/*
 * Holds what the app needs besides its features: the client versions, a status answer, access
 * rules for some stored paths, a default colour and subscriptions to single records. Putting and
 * deleting a subscription share one helper for the path, which demands the right to read before
 * either of them writes.
 */
import packageFile from '../../package.json' with { type: 'json' }
import {
  type Context,
  collectionOf,
  demand,
  everyone,
  type Feature,
  invalid,
  isBranch,
  isMember,
  linkTo,
  listPath,
  pathTo,
  readId,
} from '../model'
import { isColor } from './shared/fields'

/** Raised only when older apps no longer work with this server. */
const OLDEST_VERSION = '1.2.1'
const everywhere = (version: string) => ({ ios: version, android: version, web: version })

/**
 * The last part of the path is the caller's own uid, so a member can subscribe or unsubscribe
 * nobody else.
 */
function subscriptionPath(context: Context, collection: unknown, id: unknown) {
  const link = linkTo(collectionOf(context, collection).name, readId(id))
  demand(context, link, 'read')
  return `${listPath(link, 'subscribers')}/${context.uid}`
}

/** What the app asks of the server before and besides all features. */
export const system: Feature = {
  records: {
    '_client-version': {
      minimum: everywhere(OLDEST_VERSION),
      available: everywhere(packageFile.version),
    },
  },
  nodes: [
    { path: '_client-version', read: everyone },
    { path: 'api-key-chain/current-keys', read: ({ uid }) => uid !== '' },
    {
      path: 'application-permissions/:org',
      read: (context, { org = '' }) => isMember(context, org),
    },
    { path: '_model-state-cache/:key', read: ({ uid }) => uid !== '' },
    {
      path: '_debug_data_/:key',
      // An entry is written once: as before must be null, what is there can be neither changed nor
      // removed. A branch is refused, so an entry is a single plain value.
      write: ({ uid }, _keys, after, before) => uid !== '' && before === null && !isBranch(after()),
    },
  ],
  openRoutes: {
    'GET /server-status': () => ({ status: 'ok' }),
  },
  commands: {
    'avatars/legacy/color': (context, { collection, id, avc }) => {
      // The right to read is enough, as a valid colour is not replaced: a second call with another
      // one succeeds and leaves the first in place.
      const { name, fields } = collectionOf(context, collection)
      const link = linkTo(name, readId(id))
      const record = demand(context, link, 'read')
      if (!fields.avc || !isColor(avc)) throw invalid('There is no such colour.')
      if (!isColor(record.avc)) context.store.write([[`${pathTo(link)}/avc`, avc]])
    },
  },
  routes: {
    'PUT /:collection/:id/subscription': (context, { collection, id }) =>
      context.store.write([[subscriptionPath(context, collection, id), true]]),
    'DELETE /:collection/:id/subscription': (context, { collection, id }) =>
      context.store.write([[subscriptionPath(context, collection, id), null]]),
    'POST /error-log/_batch': () => ({}),
    'POST /users/app-info': () => ({}),
  },
}
