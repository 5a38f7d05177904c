/*
 * Declares the collection of organizations, with its fields, rights and views, and the list of
 * organizations that a user belongs to. Creating or deleting one reaches beyond its own record:
 * the creator becomes its owner, the app permissions stored under its id are rewritten, and a
 * deleted organization's picture is removed. Changes are announced on a channel of each member.
 */
import {
  type Branch,
  type Context,
  everyone,
  type Feature,
  inOrg,
  linkIn,
  linksIn,
  linkTo,
  may,
  membersOf,
  readLinked,
  roleIn,
  showRecord,
} from '../model'
import { addMember } from './members'
import { AVATAR_FIELDS, CAMERA_FIELDS } from './shared/fields'
import { removePicture } from './shared/own-picture'

/** The point of contact as the lists of people show them. */
function showPoc(context: Context, organization: Branch) {
  const link = linkIn(organization, 'poc')
  const person = readLinked(context, link)
  // With no contact set, or a link that leads to no record, the view gets undefined.
  return link && person ? showRecord(context, link, person) : undefined
}

export const organizations: Feature = {
  collections: [
    {
      name: 'organizations',
      idName: 'organizationId',
      fields: {
        name: { type: 'text', required: true },
        description: { type: 'prose' },
        poc: { type: 'link', to: 'personnel', from: 'pocId' },
        ...AVATAR_FIELDS,
        ...CAMERA_FIELDS,
      },
      rights: {
        create: everyone,
        update: 'organization_data_edit',
        // Tests the role itself where update names a permission, so holding organization_data_edit
        // is not enough to delete.
        delete: ({ store, uid }, _record, id) => roleIn(store, inOrg(id), uid) === 'owner',
      },
      mutual: [{ list: 'members', with: 'users', theirList: 'organizations' }],
      afterCreate: ({ store, uid }, id) => addMember(store, id, uid, 'owner'),
      // Here every organization has all that the app can do.
      afterChange: (store, id, before, after) => {
        // The two differ when an organization is created or deleted. An ordinary edit has both, so
        // the stored permissions stay untouched.
        if (Boolean(before) !== Boolean(after))
          store.write([[`application-permissions/${id}`, after && { videoChat: true }]])
        if (!after) removePicture(store, inOrg(id), before)
      },
      channels: (store, id) =>
        membersOf(store, inOrg(id)).map((uid) => [linkTo('users', uid), 'organizations']),
      view: (context, record, id) => ({
        poc: showPoc(context, record),
        role: roleIn(context.store, inOrg(id), context.uid),
        permissions: {
          organization_access_view: may(context, 'organization_access_view', inOrg(id)),
        },
      }),
    },
  ],
  lists: [
    {
      path: 'users/:parent/organizations',
      // Asking for another user's organizations gives an empty list, not an error.
      entries: ({ store, uid }, parent) =>
        parent === uid ? linksIn(store, linkTo('users', uid), 'organizations') : [],
    },
  ],
  samples: ({ run, orgId, profileOf }) => {
    run('organizations/update', { id: orgId, pocId: profileOf('owner') })
    run('organizations/create', {
      name: 'Bay Rescue Volunteers',
      description: 'Radio and lights for the sands of the bay.',
    })
  },
}
