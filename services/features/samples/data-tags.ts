/*
 * Creates the sample tags, links them to assets and answers the forms that some tags carry. Tags,
 * forms and assets are tied by name, so the forms and assets have to be there first. Answers are
 * matched to questions by position alone, which means that a change to a form's questions must be
 * followed here.
 */
import { linkTo, type SampleCompany } from '../../model'
import { tagLinkId } from '../shared/tag-links'

/**
 * Without `form` the tag is created with null for it, and its assets should then be listed as
 * UNANSWERED.
 */
interface SampleTag {
  name: string
  description?: string
  form?: string
  /** The assets that bear it, each with its answers by the order of the questions. */
  on: Record<string, unknown[]>
}

/**
 * A date with a time but no zone is parsed as local time, so noon stays on the same calendar day
 * wherever the sample is made.
 */
const day = (text: string) => ({ value: Date.parse(text) })
/**
 * One empty list shared by many assets, so it must not be changed in place. Its length of 0 is
 * what skips the update of the answers.
 */
const UNANSWERED: unknown[] = []

const TAGS: SampleTag[] = [
  {
    name: 'Corrosion protection',
    description: 'Steel that needs a new coat every few years',
    form: 'Corrosion protection',
    on: {
      'Scar Top mast': [
        { value: 'Zinc primer, two coats of epoxy, polyurethane finish' },
        day('2019-06-14T12:00'),
        { value: 12, unit: 'years' },
        { id: 1, label: 'Signal red and white' },
        { value: 10 },
      ],
      'Bowland Knotts mast': [
        { value: 'Hot-dip galvanised' },
        { value: null },
        { value: 40, unit: 'years' },
        { id: 0, label: 'Galvanised grey' },
        { value: 0 },
      ],
      'Ingleton water tower': UNANSWERED,
    },
  },
  {
    name: 'Power supply',
    description: 'With a meter of its own',
    form: 'Power supply',
    on: {
      'Scar Top mast': [
        { value: '4401-7726' },
        { value: 63 },
        [
          { id: 0, label: 'Grid' },
          { id: 3, label: 'Battery' },
        ],
        { value: 'Grey box at the foot of the north leg. The key hangs in the van.' },
      ],
      'Ribblehead repeater': UNANSWERED,
      'Hawes cabinet 3': UNANSWERED,
      'Hawes cabinet 10': UNANSWERED,
    },
  },
  {
    name: 'Coast',
    description: 'Salt in the air: stainless steel only',
    on: {
      'Heysham harbour light': UNANSWERED,
      'Morecambe pier pole': UNANSWERED,
      'Grange promenade pole': UNANSWERED,
    },
  },
  { name: 'Listed building', on: { 'Settle exchange roof': UNANSWERED } },
]

/** What some assets have in common, and what is known of it. */
export function addDataTags({ run, orgId, find }: SampleCompany) {
  for (const { name, description, form, on } of TAGS) {
    const { dataTagId: tag = '' } = run('data-tags/create', {
      name,
      description,
      form: form ? find('forms', form) : null,
      orgId,
    })
    for (const [asset, results] of Object.entries(on)) {
      // The same link object serves the tagging and the id of the response below, so both speak of
      // the same asset.
      const taggable = linkTo('assets', find('assets', asset))
      run('data-tags/link', { orgId, taggable, tags: [tag] })
      const fields = results.map((result) => ({ result }))
      // The response is addressed by tag and asset together, so two assets with one tag keep
      // separate answers. It is updated after the link is made. A question without an answer still
      // takes its place in the list, as { value: null }.
      if (fields.length) run('form-responses/update', { id: tagLinkId(tag, taggable), fields })
    }
  }
}
