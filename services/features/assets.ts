/*
 * Describes assets to the model: their fields and rights, and what happens when they change, are
 * shown or are deleted. They are part of an organization, and reach projects through joins that
 * are stored apart, so channels and the project count are worked out from those joins. Tags and
 * counts are added when an asset is viewed. The samples go through the same creation command as
 * other assets, and some of them then get a picture.
 */
import { type Feature, invalid, linkTo, readLinked } from '../model'
import { addPicture } from './samples/photos'
import { AVATAR_FIELDS, ORGANIZATION } from './shared/fields'
import { channelsOfJoins, joinsOf } from './shared/joined-assets'
import { removePicture } from './shared/own-picture'
import { tagsOf } from './shared/tag-links'

export const assets: Feature = {
  collections: [
    {
      name: 'assets',
      idName: 'assetId',
      fields: {
        name: { type: 'text' },
        identifier: { type: 'text' },
        geo: { type: 'place' },
        organization: ORGANIZATION,
        ...AVATAR_FIELDS,
      },
      partOf: 'organization',
      rights: {
        create: 'organization_assets_edit',
        update: 'organization_assets_edit',
        delete: 'organization_assets_delete',
      },
      // One of the two is enough, and blanks don't count: " " with "CV-014" passes, " " with "" is
      // refused.
      check(_context, { name, identifier }) {
        if (![name, identifier].some((text) => String(text ?? '').trim()))
          throw invalid('An asset needs a name or an identifier.')
      },
      belongsTo: [{ link: 'organization', list: 'assets' }],
      // An empty name gives way to the identifier, so that links to the asset still have something
      // to show.
      nameOf: (_store, { name, identifier }) => name || identifier,
      channels: (store, id) => channelsOfJoins(store, linkTo('assets', id)),
      // The record is gone by now, so what is needed to remove its picture has to come from its
      // state before. Other changes leave the picture alone.
      afterChange: (store, id, before, after) => {
        if (!after) removePicture(store, linkTo('assets', id), before)
      },
      // The count depends on who asks: with three joins, one of them to a private project, a
      // member outside it gets 2.
      view: (context, _asset, id) => {
        const joins = joinsOf(context.store, linkTo('assets', id))
        // Nobody hears of private projects that they can't see.
        return {
          tags: tagsOf(context.store, linkTo('assets', id)),
          metrics: { projectsTotal: joins.filter((it) => readLinked(context, it)).length },
        }
      },
    },
  ],
  lists: [{ path: 'organizations/:parent/assets', searched: ['name', 'identifier'] }],
  samples: ({ as, run, orgId }) => {
    // The rest of a row is its pair of coordinates, longitude first, in the order that a GeoJSON
    // point needs. The rows are declared further down, which works because this runs only after
    // the module has loaded.
    for (const [name, identifier, address, ...coordinates] of SAMPLE_ASSETS) {
      const properties = { address, coordsMatch: true }
      const geo = { type: 'Feature', geometry: { type: 'Point', coordinates }, properties }
      const { assetId = '' } = run('assets/create', { name, identifier, geo, orgId })
      // Compares beginnings, so "Scar Top" finds "Scar Top mast"; a sample that is renamed may
      // lose its picture.
      if (PICTURED.some((start) => name.startsWith(start)))
        addPicture(as(), linkTo('assets', assetId), name)
    }
  },
}

/** The assets that somebody has taken a picture of. */
const PICTURED = ['Scar Top', 'Ribblehead', 'Bowland', 'Ingleton', 'Sedbergh']

/** Name, code, address, and where it stands: longitude and latitude. */
export const SAMPLE_ASSETS: [string, string, string, number, number][] = [
  ['Scar Top mast', 'CV-014', 'Scar Top Lane, Malham', -2.158, 54.063],
  ['Ribblehead repeater', 'CV-021', 'Low Sleights Road, Ribblehead', -2.36, 54.206],
  ['Settle exchange roof', 'CV-022', 'Duke Street, Settle', -2.277, 54.068],
  ['Bowland Knotts mast', 'CV-030', 'Keasden Road, Clapham', -2.423, 54.05],
  ['Ingleton water tower', 'CV-033', 'Back Gate, Ingleton', -2.468, 54.154],
  ['Hawes cabinet 3', 'CV-041', 'Burtersett Road, Hawes', -2.191, 54.303],
  ['Hawes cabinet 10', 'CV-042', 'Gayle Lane, Hawes', -2.197, 54.3],
  ['Heysham harbour light', 'CV-050', 'North Quay, Heysham', -2.916, 54.033],
  ['Morecambe pier pole', 'CV-051', 'Marine Road, Morecambe', -2.875, 54.072],
  ['Grange promenade pole', 'CV-052', 'The Esplanade, Grange-over-Sands', -2.909, 54.192],
  ['Sedbergh school roof', 'CV-060', 'Loftus Hill, Sedbergh', -2.53, 54.321],
  [
    'Kirkby Lonsdale old station goods yard, temporary cabinet behind the weighbridge (replaces the one lost in the February flood)',
    'CV-061',
    'Station Yard, Kirkby Lonsdale',
    -2.597,
    54.203,
  ],
]
