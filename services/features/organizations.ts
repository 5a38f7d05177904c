import type { Feature } from '../model/feature'
import { channelPath, linksIn, linkTo } from '../model/links'
import { isMember, mayInOrg, roleIn } from '../model/permissions'
import { showLinked } from '../model/records'
import { addMember, membersOf } from './members'
import { AVATAR_FIELDS, CAMERA_FIELDS } from './shared-fields'

export const organizations: Feature = {
  collections: [
    {
      name: 'organizations',
      idName: 'organizationId',
      fields: {
        name: { type: 'text', required: true },
        description: { type: 'text' },
        poc: { type: 'link', to: 'personnel' },
        ...AVATAR_FIELDS,
        ...CAMERA_FIELDS,
      },
      rights: {
        read: (context, _record, id) => isMember(context, id),
        create: () => true,
        update: (context, _record, id) => mayInOrg(context, id, 'organization_data_edit'),
        delete: ({ store, uid }, _record, id) =>
          roleIn(store, 'organizations', id, uid) === 'owner',
      },
      afterCreate: ({ store, uid }, id) => addMember(store, id, uid, 'owner'),
      channels: (store, id) =>
        membersOf(store, id).map((uid) => channelPath(linkTo('users', uid), 'organizations')),
      view: (context, record, id) => ({
        poc: showLinked(context, record, 'poc'),
        role: roleIn(context.store, 'organizations', id, context.uid),
        permissions: {
          organization_access_view: mayInOrg(context, id, 'organization_access_view'),
        },
      }),
    },
  ],
  lists: [
    {
      path: 'users/:parent/organizations',
      entries: ({ store, uid }, parent) =>
        parent === uid ? linksIn(store, linkTo('users', uid), 'organizations') : [],
    },
  ],
}
