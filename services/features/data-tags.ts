/*
 * Keeps an organization's tags and the links that put them on records; a tag with a form also
 * gives the record a form response. Both commands check the record first and then work on links
 * whose id is derived from tag and record. The response has that same id, which is how answers are
 * found again after an unlink. Entries in the lists of record and tag follow from the links, and
 * the afterChange hooks bring them and the responses into line when a tag is renamed or deleted.
 */
import type { Store } from '../data/store'
import {
  addRecord,
  type Branch,
  type Context,
  demand,
  demandPermission,
  type Feature,
  type Input,
  inOrg,
  invalid,
  isRecord,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  nobody,
  orgOf,
  pathTo,
  readId,
  readIds,
  readText,
} from '../model'
import { addDataTags } from './samples/data-tags'
import { ORGANIZATION } from './shared/fields'
import { addResponse } from './shared/form-answers'
import { channelsOfJoins } from './shared/joined-assets'
import { tagLinkId } from './shared/tag-links'

const TAGS = 'data-tags'
const LINKS = 'data-tag-links'
const EDIT = 'organization_data-tags_edit'

/** In ms from its creation. Afterwards others know the tag by its name. */
const RENAME_WINDOW = 60 * 60_000

/**
 * Read from the store at each use, so it gives the present name, or null once the tag is gone. The
 * clean-up of answers below relies on that null.
 */
const nameOfTag = (store: Store, { tag }: Branch) => store.read(`${TAGS}/${tag}/name`)

function readTaggable(context: Context, { taggable, orgId }: Input) {
  const { id, collection } = isRecord(taggable) ? taggable : {}
  const link = linkTo(readText(collection), readId(id))
  const record = demand(context, link, 'read')
  demandPermission(context, 'asset_data-tags_select', link)
  // The orgId comes from the caller, so it has to agree with the organization that the record
  // itself names.
  if (orgOf(record) !== orgId) throw invalid('The record belongs to another organization.')
  return link
}

function tagRecord(context: Context, tag: string, taggable: Link) {
  const { store } = context
  // The tag must be readable for the caller, not just exist. What remains in record serves for its
  // organization and its name.
  const { form, appliesTo, ...record } = demand(context, linkTo(TAGS, tag), 'read')
  const org = orgOf(record)
  const id = tagLinkId(tag, taggable)
  // Linking again is no error and leaves the link and its answers alone. This comes before the
  // check of appliesTo, so a tag that is already on the record is not refused later.
  if (store.read(`${LINKS}/${id}`) !== null) return
  // Stored as JSON text: '["projects"]' refuses a link in assets, while null sets no limit.
  if (appliesTo && !JSON.parse(String(appliesTo)).includes(taggable.collection))
    throw invalid(`"${record.name}" is no tag for ${taggable.collection}.`)
  // After an unlink the response is still there under this id. It is taken up again, as
  // addResponse is called only where none exists.
  const hasAnswers = store.read(`form-responses/${id}`) !== null
  // Answers may be left of a form that is deleted; its tags ask nothing any more.
  const response = form && (hasAnswers ? id : addResponse(context, String(form), taggable, id))
  addRecord(context, LINKS, { tag, taggable, response, org }, { id })
}

/** Those who look at a record, or at a list with it, see the names of its tags. */
function channelsAround(store: Store, { taggable, org }: Branch): [Link, string][] {
  const record = linkIn({ taggable } as Branch, 'taggable')
  if (!record) return []
  return [[record, 'data'], [inOrg(String(org)), 'assets'], ...channelsOfJoins(store, record)]
}

export const dataTags: Feature = {
  collections: [
    {
      name: TAGS,
      idName: 'dataTagId',
      fields: {
        name: { type: 'text', required: true },
        description: { type: 'prose' },
        form: { type: 'id', to: 'forms', isLasting: true },
        appliesTo: { type: 'json' },
        organization: ORGANIZATION,
      },
      partOf: 'organization',
      rights: { create: EDIT, update: EDIT, delete: EDIT },
      check(_context, { name, appliesTo }, before) {
        if (appliesTo && !Array.isArray(JSON.parse(String(appliesTo))))
          throw invalid('A tag applies to a list of collections.')
        // Creation has no before and passes. The limit is 3,600,000 ms: a tag 61 minutes old keeps
        // its name, while one of exactly an hour may still change it.
        if (
          before &&
          name !== before.name &&
          Date.now() - Number(before.dateCreated) > RENAME_WINDOW
        )
          throw invalid('A tag keeps its name from an hour after its creation.')
      },
      belongsTo: [{ link: 'organization', list: TAGS }],
      afterChange(store, id, before, after) {
        if (!before || !after || before.name === after.name) return
        // Their entries name the tag, and are made anew with them.
        const links = linksIn(store, linkTo(TAGS, id), 'tagged', LINKS).map(pathTo)
        // Each link is written back with the value it has. That is enough to have its entries
        // computed again, now with the new name.
        store.write(links.map((path) => [path, store.read(path)]))
      },
    },
    {
      name: LINKS,
      fields: {
        tag: { type: 'id', to: TAGS, required: true },
        taggable: { type: 'link', to: 'assets', required: true },
        response: { type: 'id', to: 'form-responses' },
        org: { type: 'id', to: 'organizations', required: true },
      },
      partOf: 'taggable',
      rights: { create: nobody, update: nobody, delete: nobody },
      belongsTo: [
        {
          link: 'taggable',
          list: TAGS,
          value: (link, store) => ({ name: nameOfTag(store, link), response: link.response }),
        },
        { link: 'tag', list: 'tagged' },
      ],
      channels: (store, _id, link) => channelsAround(store, link),
      // With the tag go all its uses.
      afterChange(store, _id, before, after) {
        // An unlink and the deletion of a tag both end here with the link gone. After an unlink
        // the tag still has a name, so the answers stay for its return; without a name nothing can
        // bring them back, and they go.
        if (before?.response && !after && nameOfTag(store, before) === null)
          store.write([[`form-responses/${before.response}`, null]])
      },
    },
  ],
  commands: {
    [`${TAGS}/link`]: (context, input) => {
      const taggable = readTaggable(context, input)
      for (const tag of readIds(input.tags)) tagRecord(context, tag, taggable)
    },
    [`${TAGS}/unlink`]: (context, input) => {
      const taggable = readTaggable(context, input)
      const links = readIds(input.tags).map((tag) => `${LINKS}/${tagLinkId(tag, taggable)}`)
      // Tags that are not on the record are passed over, so unlinking twice does no harm.
      const present = links.filter((link) => context.store.read(link) !== null)
      context.store.write(present.map((link) => [link, null]))
    },
  },
  samples: addDataTags,
}
