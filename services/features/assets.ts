import type { Store } from '../data/store'
import type { Feature } from '../model/feature'
import { channelPath, linkIn, linksIn, linkTo, pathTo } from '../model/links'
import { isMember, mayInOrg, orgOf } from '../model/permissions'
import { AVATAR_FIELDS, ORGANIZATION } from './shared-fields'

const projectsWith = (store: Store, asset: string) =>
  linksIn(store, linkTo('assets', asset), 'asset-projects')

const EDIT = 'organization_assets_edit'

export const assets: Feature = {
  collections: [
    {
      name: 'assets',
      idName: 'assetId',
      fields: {
        name: { type: 'text' },
        identifier: { type: 'text' },
        geo: { type: 'json' },
        organization: ORGANIZATION,
        ...AVATAR_FIELDS,
      },
      belongsTo: [{ link: 'organization', list: 'assets' }],
      rights: {
        read: (context, asset) => isMember(context, orgOf(asset)),
        create: (context, asset) => mayInOrg(context, orgOf(asset), EDIT),
        update: (context, asset) => mayInOrg(context, orgOf(asset), EDIT),
        delete: (context, asset) => mayInOrg(context, orgOf(asset), 'organization_assets_delete'),
      },
      // Projects show the names of their assets.
      channels: (store, id) =>
        projectsWith(store, id).flatMap((assetProject) => {
          const project = linkIn(store.read(pathTo(assetProject)), 'project')
          return project ? [channelPath(project, 'assets')] : []
        }),
      view: ({ store }, _asset, id) => ({
        metrics: { projectsTotal: projectsWith(store, id).length },
      }),
    },
  ],
  lists: [
    {
      path: 'organizations/:parent/assets',
      entries: ({ store }, parent) => linksIn(store, linkTo('organizations', parent), 'assets'),
      searched: ['name', 'identifier'],
    },
  ],
}
