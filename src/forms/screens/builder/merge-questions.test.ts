/*
 * Pins down how two edits of one list of questions are merged: followQuestions takes changes in
 * without asking, settleQuestions asks through settleConflicts where both sides touched the same
 * thing. The dialog is mocked, so each test sets the answer and checks what was asked. Lists are
 * written as short texts in which the first letter is the id, so "a2" is question "a" with a new
 * title.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { DELETED } from '~/domain/merge-edit'
import { generateOptions } from '~/forms/fields/field-options'
import type { FormField } from '~/forms/fields/form-field'
import { followQuestions, settleQuestions } from './merge-questions'

// Vitest hoists this above the imports, so the merge code gets the mock as well.
vi.mock('~/core-components/entry/conflicts', () => ({ settleConflicts: vi.fn() }))

/** Questions by their ids; what follows the first letter is what somebody made of them. */
const fields = (titles: string): FormField[] =>
  titles
    .split(' ')
    .filter(Boolean)
    .map((title) => ({
      id: title.slice(0, 1),
      title,
      description: '',
      type: 'text_short',
      options: generateOptions('text_short'),
    }))
const titlesOf = (merged: readonly FormField[]) => merged.map(({ title }) => title).join(' ')

/**
 * Shared by the tests, which rely on the merge leaving its input unchanged.
 */
const base = fields('a b c')
const ORDER = 'forms.fields.order.label'

// Clears both the calls and the answer of the test before. The void matters: mockReset returns the
// mock, and Vitest would call a function returned from this hook as a clean-up.
beforeEach(() => void vi.mocked(settleConflicts).mockReset())

// The last column is the id of the question that is asked about, or the key for the order; without
// it nothing may be asked. For "a b2 c" against "a c", b2 is kept, and the member is asked about
// "b".
it.each<[string, string, string, string, asked?: string]>([
  // Mine, theirs, what becomes of "a b c", and what is asked.
  ['untouched by me', 'a b c', 'c a2 x', 'c a2 x'],
  ['added by both', 'a x b c', 'y a b c z', 'y a x b c z'],
  ['deleted by me', 'a c', 'a b c', 'a c'],
  ['deleted by them', 'a b2 c', 'a b', 'a b2'],
  ['deleted by them, changed by me', 'a b2 c', 'a c', 'a b2 c', 'b'],
  ['deleted by me, changed by them', 'a c', 'a b2 c', 'a c', 'b'],
  ['changed in different places', 'a2 b c', 'a b2 c', 'a2 b2 c'],
  ['changed in one place', 'a2 b c', 'a3 b c', 'a2 b c', 'a'],
  ['changed alike', 'a2 b2 c', 'a2 b c', 'a2 b2 c'],
  ['reordered by me', 'c a b', 'a b2 d c', 'c a b2 d'],
  ['reordered by both', 'c a b', 'b a d c', 'c a d b', ORDER],
])('questions %s: "%s" and "%s" are "%s"', async (_name, mine, theirs, merged, asked) => {
  const edit = { base, mine: fields(mine), theirs: fields(theirs) }
  const followed = followQuestions(edit)
  expect(titlesOf(followed.fields)).toBe(merged)
  // What was taken in meanwhile does not answer the question.
  vi.mocked(settleConflicts).mockResolvedValue(['mine'])
  // Saves after following: base and mine have moved on, theirs has not. A conflict must still be
  // asked about, and the result must be the same as before.
  const later = { base: followed.base, mine: followed.fields, theirs: edit.theirs }
  expect(titlesOf(await settleQuestions(later))).toBe(merged)
  // Contents and order may be asked about in separate calls, so all calls are flattened into one
  // list.
  const labels = vi.mocked(settleConflicts).mock.calls.flatMap(([all]) => all.map((it) => it.label))
  // A question is labelled with its title in base, which equals its id here; the order is labelled
  // with a message key.
  expect(labels).toEqual(asked ? [asked === ORDER ? ORDER : { text: asked }] : [])
})

it('takes questions that were entered twice for one, as often as they were', async () => {
  const twin = (id: string, title: string) => ({ ...fields(title)[0], id }) as FormField
  const mine = [...base, twin('m', 'Wet'), twin('n', 'Wet'), twin('o', 'Dry')]
  const theirs = [...base, twin('t', 'Wet')]
  // One twin of theirs stands for one of mine: "m" becomes "t", after which "n" finds no partner
  // left and remains a second "Wet". "Dry" has no twin at all.
  const merged = [...base, twin('t', 'Wet'), twin('n', 'Wet'), twin('o', 'Dry')]
  expect(await settleQuestions({ base, mine, theirs })).toEqual(merged)
  expect(followQuestions({ base, mine, theirs }).fields).toEqual(merged)
})

it.each([
  ['changed', 'a3 b c', 'a2 b c'],
  ['deleted', 'a b3 c', 'a c'],
  ['moved', 'c a b', 'b a c'],
])(
  'takes no question for a colleague’s that was sent %s, without a reply',
  async (_how, mine, sent) => {
    // What theirs holds is what was sent from here earlier. With "a2" sent and "a3" typed since,
    // the difference is the member's own, so "a3" stands and nobody is asked.
    const edit = { base, mine: fields(mine), theirs: fields(sent), sent: [fields(sent)] }
    const followed = followQuestions(edit)
    expect(titlesOf(await settleQuestions(edit))).toBe(mine)
    const later = { ...edit, base: followed.base, mine: followed.fields }
    expect(titlesOf(await settleQuestions(later))).toBe(mine)
    expect(settleConflicts).not.toHaveBeenCalled()
  },
)

it.each([false, true])(
  'asks before a question goes that somebody else has changed: %s',
  async (isMine) => {
    const [question] = fields('a')
    // A question marked as legacy is still in the list, yet counts as deleted.
    const deleted = [{ ...(question as FormField), legacy: true }]
    const [mine, theirs] = isMine ? [fields('a2'), deleted] : [deleted, fields('a2')]
    // The answer picks the side that kept the question, so "a2" must come out in both runs.
    vi.mocked(settleConflicts).mockResolvedValue([isMine ? 'mine' : 'theirs'])
    expect(await settleQuestions({ base: fields('a'), mine, theirs })).toEqual(fields('a2'))
    expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
      {
        label: { text: 'a' },
        mine: isMine ? ['Text: a2'] : DELETED,
        theirs: isMine ? DELETED : ['Text: a2'],
      },
    ])
  },
)

it('takes the order of a colleague, with what was added here', async () => {
  vi.mocked(settleConflicts).mockResolvedValue(['theirs'])
  // The order b, a, c is theirs; "x" follows "b" in mine and keeps that neighbour, which gives "b
  // x a c".
  const edit = { base, mine: fields('c a b x'), theirs: fields('b a c') }
  expect(titlesOf(await settleQuestions(edit))).toBe('b x a c')
})

it('leaves to their colleague what the member gives up, and nothing else', async () => {
  const [question] = fields('a')
  const edit = (title: string, options: object) => [
    { ...(question as FormField), title, options: { ...question?.options, ...options } },
  ]
  // The answer concerns the title alone. Each side set a different option, so both options are
  // kept although theirs was chosen.
  vi.mocked(settleConflicts).mockResolvedValue(['theirs'])
  const mine = edit('Mast height', { required: true })
  const theirs = edit('Height of the mast', { isNumber: true })
  expect(await settleQuestions({ base: fields('a'), mine, theirs })).toEqual(
    edit('Height of the mast', { required: true, isNumber: true }),
  )
  // The options differ too, but as they are not in conflict they must not show up in what is
  // asked.
  expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
    {
      label: { text: 'a' },
      mine: ['Text: Mast height'],
      theirs: ['Text: Height of the mast'],
    },
  ])
})
