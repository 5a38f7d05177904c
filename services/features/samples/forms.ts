/*
 * Creates the sample forms, then plays through a revision of one: an inspection is answered, the
 * form is changed, and a second inspection is answered against the new version. Questions are
 * built by small helpers and get their ids just when a form is created. Answers are plain lists in
 * the order of the questions, so the order in the form and in the answers has to stay the same.
 */
import { generateOptions } from '../../../src/forms/fields/field-options'
import type { FieldType } from '../../../src/forms/fields/field-type'
import type { FieldOptions, FormField } from '../../../src/forms/fields/form-field'
import { pushId } from '../../data/push-id'
import { linkTo, type SampleCompany } from '../../model'
import { currentVersionOf, readQuestions } from '../shared/form-versions'

/**
 * The id is left out because addForms gives each question a fresh one.
 */
type Question = Omit<FormField, 'id'>

/**
 * Takes the type first and returns a builder for questions of that type. The options passed in are
 * laid over the generated defaults, so a question names just what differs from them.
 */
const ask =
  (type: FieldType) =>
  (title: string, description = '', options: FieldOptions = {}): Question => ({
    title,
    description,
    type,
    options: { ...generateOptions(type), ...options },
  })

const text = ask('text_short')
const paragraph = ask('text_long')
const date = ask('date')
const duration = ask('duration')
const scale = ask('scale')

/**
 * An item's id is its position, and `next` is the first id still free: three labels get ids 0 to 2
 * and `next` 3. Answers refer to these ids, so reordering the labels changes what an answer must
 * say. Note that the options come before the description here, unlike in the other helpers.
 */
const choice = (title: string, labels: string[], options: FieldOptions = {}, description = '') =>
  ask('list')(title, description, {
    items: labels.map((label, id) => ({ id, label })),
    next: labels.length,
    ...options,
  })

/**
 * These four are spread into the options of single questions and can be combined, as in {
 * ...REQUIRED, ...WITH_TIME }.
 */
const REQUIRED = { required: true }
const NUMBER = { isNumber: true }
const WITH_TIME = { includeTime: true }
const MANY = { selectMany: true }

interface SampleForm {
  title: string
  description?: string
  questions: Question[]
}

/**
 * Titles serve as keys: "Mast inspection" is looked up again in addForms, and the sample tags find
 * "Corrosion protection" and "Power supply" by theirs. Renaming one of these or moving its
 * questions calls for a change there too.
 */
const FORMS: SampleForm[] = [
  {
    title: 'Roof safety check',
    description: 'Before anybody steps onto a roof, every morning anew',
    questions: [
      date('Date and time of the check', '', { ...REQUIRED, ...WITH_TIME }),
      choice('Weather on the roof', ['Dry', 'Wet', 'Ice or snow', 'Gusts above 40 km/h'], MANY),
      choice('Edge protection', ['Complete', 'Gaps, closed at once', 'Missing'], REQUIRED),
      text('Anchor points tested', 'Each one that a harness will be clipped to', NUMBER),
      choice('Way up', ['Fixed ladder', 'Scaffold', 'Lift', 'Hatch from inside']),
      paragraph('What must be put right before work begins', '', { maxLength: 600 }),
      text('Checked by', '', REQUIRED),
    ],
  },
  {
    title: 'Mast inspection',
    description: 'Yearly, and after every storm above 100 km/h',
    questions: [
      date('Day of the inspection', '', REQUIRED),
      choice('Type of mast', ['Lattice', 'Guyed', 'Monopole'], REQUIRED),
      scale('Corrosion', '0 is as new, 10 means that a member must be replaced', { endNumber: 10 }),
      scale('Guy tension, in kN', 'The slackest and the tightest', {
        startNumber: 5,
        endNumber: 60,
        range: true,
      }),
      text('Lamps that don’t work', '', NUMBER),
      choice('Found on the mast', ['Loose bolts', 'Cracked paint', 'Bird nest'], MANY),
      duration('Time on the mast'),
      paragraph('Remarks'),
    ],
  },
  {
    title: 'Delivery note',
    description: 'One for each lorry, signed before it leaves',
    questions: [
      text('Number of the note', '', REQUIRED),
      text('Supplier'),
      date('Arrived', '', WITH_TIME),
      duration('Time to unload', '', { defaultUnit: 'minutes' }),
      choice('State of the goods', ['Complete', 'Parts missing', 'Damaged'], REQUIRED),
      paragraph('What is missing or damaged'),
    ],
  },
  {
    title: 'Near miss report',
    description: 'Also without a name',
    questions: [
      date('When', '', WITH_TIME),
      text('Where'),
      paragraph('What happened', 'What could have happened, too', { ...REQUIRED, minLength: 20 }),
      scale('How bad could it have been?', '', { startNumber: 1, endNumber: 5 }),
      text('Your name'),
    ],
  },
  {
    title: 'Permit to work at height',
    questions: [
      date('Valid from', '', { ...REQUIRED, ...WITH_TIME }),
      duration('Valid for', '', REQUIRED),
      choice('Means of protection', ['Harness', 'Net', 'Guard rail', 'Lift basket'], {
        ...REQUIRED,
        ...MANY,
      }),
      text('Rescue plan', 'Its number in the folder of the site'),
      text('Released by', '', REQUIRED),
    ],
  },
  {
    title: 'Cabinet maintenance, with batteries, filters and the readings of all rectifiers',
    description: 'Every six months',
    questions: [
      date('Day of the visit', '', REQUIRED),
      text('Battery voltage', 'In volts, under load', NUMBER),
      scale('Temperature inside, in °C', '', { startNumber: -20, endNumber: 70 }),
      choice('Replaced', ['Filter', 'Fan', 'Battery', 'Door seal'], MANY),
      paragraph('Readings of the rectifiers'),
    ],
  },
  {
    title: 'Daily site diary',
    questions: [
      date('Day'),
      text('People on site', '', NUMBER),
      paragraph('Work done'),
      paragraph('Hindrances'),
    ],
  },
  {
    title: 'Toolbox talk attendance',
    questions: [text('Topic', '', REQUIRED), date('Held', '', WITH_TIME), paragraph('Present')],
  },
  {
    title: 'Corrosion protection',
    description: 'What keeps the steel from rusting',
    questions: [
      text('Coating system', 'As it stands on the tin', REQUIRED),
      date('Last coat'),
      duration('Holds for', '', { defaultUnit: 'years' }),
      choice('Colour', ['Galvanised grey', 'Signal red and white', 'Moss green']),
      scale('Rusted surface, in %', '', { endNumber: 50, step: 5 }),
    ],
  },
  {
    title: 'Power supply',
    questions: [
      text('Meter number'),
      text('Main fuse', 'In ampere', NUMBER),
      choice('Fed by', ['Grid', 'Solar cells', 'Fuel cell', 'Battery'], MANY),
      paragraph('Where to switch it off'),
    ],
  },
]

/**
 * A day in milliseconds, 24 * 60 * 60 * 1000, to match Date.now(). The dates below are reckoned
 * when the module loads, so the inspections lie 200 and 9 days before that moment.
 */
const DAY = 86_400_000

/** By their questions' order: of a mast before the form was revised, and of one after. */
const BEFORE = [
  { value: Date.now() - 200 * DAY },
  { id: 0, label: 'Lattice' },
  { value: 3 },
  { value: 12, high: 41 },
  { value: 1 },
  [
    { id: 0, label: 'Loose bolts' },
    { id: 2, label: 'Bird nest' },
  ],
  { value: 3, unit: 'hours' },
  { value: 'The nest stays until August: the warden has been told.' },
]

/**
 * Nine answers against eight in BEFORE, as the revised form ends with one more question. The null
 * holds the place of the remarks; without it the inspector's name would slide into that question.
 * The finding with id 1 bears its new label.
 */
const AFTER = [
  { value: Date.now() - 9 * DAY },
  { id: 1, label: 'Guyed' },
  { value: 6 },
  { value: 22, high: 38 },
  { value: 0 },
  [{ id: 1, label: 'Cracked or blistered paint' }],
  { value: 150, unit: 'minutes' },
  { value: null },
  { value: 'Hana Kovář' },
]

/** Forms of the trade, one of them revised between two inspections. */
export function addForms({ run, orgId, find, as }: SampleCompany) {
  const { store } = as()
  for (const { title, description, questions } of FORMS) {
    // `question` has no id of its own, so the spread can't overwrite the new one.
    const fields = questions.map((question) => ({ id: pushId(), ...question }))
    run('forms/create', { title, description, fields, orgId })
  }

  // Can be looked up only after the loop has created it.
  const form = find('forms', 'Mast inspection')
  const answer = (asset: string, results: unknown[]) => {
    // Read anew on each call and not once outside: this is what ties the first answer to the
    // version before the update and the second to the one after it.
    const formVersion = currentVersionOf(store, form)
    const target = linkTo('assets', find('assets', asset))
    const fields = results.map((result) => ({ result }))
    run('form-responses/create', { orgId, form, formVersion, target, fields })
  }
  // Has to run before the update, or both inspections would belong to the revised form.
  answer('Scar Top mast', BEFORE)
  // The stored questions are read back because they carry the ids given at creation; building them
  // again from FORMS would yield questions without them. If nothing is found, the list is empty
  // and the update would send the new question alone.
  const fields = readQuestions(store, form, currentVersionOf(store, form)) ?? []
  // One question gets new items, and its id and other options stay. `next` becomes 4 because the
  // revised items use ids 0 to 3.
  const revised = fields.map((field) =>
    field.title === 'Found on the mast'
      ? { ...field, options: { ...field.options, items: REVISED_FINDINGS, next: 4 } }
      : field,
  )
  // Appended at the end, so the answers to the older questions keep their positions.
  const inspector = { id: pushId(), ...text('Inspected by', '', REQUIRED) }
  // Sends the full list of questions, the unchanged ones included.
  run('forms/update', { id: form, fields: [...revised, inspector] })
  answer('Bowland Knotts mast', AFTER)
}

/**
 * Ids 0 to 2 keep their meaning, so the earlier answer with ids 0 and 2 still fits: id 1 is merely
 * reworded, and the new finding takes the next free id, 3. The constant may stand below addForms
 * since it is read only when that function runs.
 */
const REVISED_FINDINGS = [
  { id: 0, label: 'Loose bolts' },
  { id: 1, label: 'Cracked or blistered paint' },
  { id: 2, label: 'Bird nest' },
  { id: 3, label: 'Lightning marks' },
]
