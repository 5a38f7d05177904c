/*
 * Drives the asset form through the DOM and checks what it hands to `onSave`. The `edit` helper
 * mounts a fresh form, types into its fields, waits for the checks, fires the save stream and
 * returns the saved changes. The cases share one stream and one mock, so the helper clears the
 * mock before each run. They cover partial changes, half positions, unreadable text and coordinate
 * pairs that are pasted or typed.
 */
import { Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import type { AssetRecord } from '~/assets/asset-record'
import { openPage, pass, send, settle, type } from '~/core-components/test-components'
import { AssetForm } from './asset-form'

const { draw } = openPage()
/**
 * Stands for the Save button of the surrounding dialog: each `next` asks the mounted form to save.
 */
const triggerSave$ = new Subject<void>()
const onSave = vi.fn()

/**
 * GeoJSON order is longitude first, so `point([20, 10])` lies at latitude 10 and longitude 20.
 */
const point = (coordinates: number[] | null, address = '') => ({
  type: 'Feature' as const,
  geometry: { type: 'Point' as const, coordinates },
  properties: { address },
})
const mast: AssetRecord = {
  id: 'a1',
  name: 'Mast',
  identifier: 'M-1',
  geo: point([20, 10], 'Scar Top Lane'),
}

/**
 * Has to follow the order in which the form draws its fields: the index plus 1 is used in
 * `nth-of-type`, and the tests reach latitude as 3 and longitude as 4.
 */
const FIELDS = ['name', 'identifier', 'address', 'latitude', 'longitude']

const fields = () => [...document.querySelectorAll('.FormField')]

/**
 * Gives the first argument of the last save, or undefined when the form saved nothing; without the
 * `mockClear` a save of an earlier case would pass for this one.
 */
async function edit(model: AssetRecord | undefined, typed: Record<string, string>) {
  onSave.mockClear()
  // A new key makes React mount a new form, so no typed text is carried over from the draw before.
  await draw(<AssetForm key={Math.random()} isEditing {...{ model, triggerSave$, onSave }} />)
  for (const [field, text] of Object.entries(typed))
    await type(`.FormField:nth-of-type(${FIELDS.indexOf(field) + 1}) input`, text)
  // The check of the other field, and then its words.
  await pass(500)
  await pass(300)
  triggerSave$.next()
  return onSave.mock.lastCall?.[0]
}

// The last column holds only what changed. Any change to the address or a coordinate yields a
// whole `geo`, built from the new and the stored parts; half a position without an address leaves
// nothing to keep and yields null.
it.each([
  ['nothing', undefined, {}, undefined],
  ['a name alone', undefined, { name: 'Pole' }, { name: 'Pole' }],
  ['an address alone', undefined, { address: 'Quay 1' }, { geo: point(null, 'Quay 1') }],
  ['a position alone', undefined, { latitude: '10', longitude: '20' }, { geo: point([20, 10]) }],
  ['half a position', undefined, { latitude: '10' }, { geo: null }],
  [
    'a latitude beyond the pole',
    mast,
    { latitude: '95' },
    { geo: point([20, 90], 'Scar Top Lane') },
  ],
  [
    'a pasted pair',
    undefined,
    { latitude: '33.8688 S 70.6693 W', longitude: '33.8688 S 70.6693 W' },
    { geo: point([-70.6693, -33.8688]) },
  ],
  ['an emptied latitude', mast, { latitude: '' }, { geo: point(null, 'Scar Top Lane') }],
  ['another name', mast, { name: 'Pole' }, { name: 'Pole' }],
])('saves %s', async (_what, model, typed, saved) => {
  expect(await edit(model, typed)).toEqual(saved)
})

it('tells of a position that is half there until the other half comes', async () => {
  // One flag for each field, so `slice(3)` looks at latitude and longitude alone.
  const errors = () => fields().map((field) => /Lat and Long/.test(field.textContent ?? ''))
  await edit(undefined, { latitude: '10' })
  expect(errors().slice(3)).toContain(true)
  await edit(undefined, { latitude: '10', longitude: '20' })
  expect(errors()).not.toContain(true)
})

it('saves nothing as long as it holds a coordinate that it cannot read', async () => {
  const text = '33 deg 52 min'
  // The valid new name is held back as well: one unreadable coordinate stops the whole save.
  expect(await edit(mast, { name: 'Pole', latitude: text })).toBeUndefined()
  await settle(() => triggerSave$.next())
  await pass(300)
  const input = fields()[3]?.querySelector('input') as HTMLInputElement
  // A refused save puts the focus into the field that caused it.
  expect(document.activeElement).toBe(input)
  await send(input, new FocusEvent('focusout', { bubbles: true }))
  // Leaving the field must not wipe the text, or the member could not correct it.
  expect(input.value).toBe(text)
  expect(fields()[3]?.textContent).toContain('This cannot be read as a latitude')
  await type('.FormField:nth-of-type(4) input', '33 52 S')
  triggerSave$.next()
  // Degrees and minutes south: 33 + 52/60 is about 33.867, negative for S. The name typed earlier
  // is saved along with it.
  expect(onSave.mock.lastCall?.[0]).toMatchObject({
    geo: point([20, -33 - 52 / 60], 'Scar Top Lane'),
    name: 'Pole',
  })
})

it('takes a pasted pair into both fields, whichever has it', async () => {
  // Leaves a half typed entry in the field, which the pasted pair has to replace.
  await edit(mast, { latitude: '-' })
  const pasted = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), {
    clipboardData: { getData: () => `33°30'0"S 70°30'0"W` },
  })
  // The paste goes to latitude only, yet 33°30' S and 70°30' W must arrive as -33.5 and -70.5 in
  // the two fields.
  await send(fields()[3]?.querySelector('input') as HTMLInputElement, pasted)
  await pass(500)
  expect(fields().map((field) => field.querySelector('input')?.value)).toEqual([
    ...['Mast', 'M-1', 'Scar Top Lane'],
    ...['-33.5', '-70.5'],
  ])
  triggerSave$.next()
  expect(onSave.mock.lastCall?.[0]).toEqual({ geo: point([-70.5, -33.5], 'Scar Top Lane') })
})

it.each([
  ['fields that are left', 'latitude', '33.8688 S, 70.6693 W', ['-33.8688', '-70.6693']],
  ['fields in which Save finds it', 'longitude', '-33,8688 -70,6693', ['-33.8688', '-70.6693']],
  ['neither where it is half typed', 'latitude', '-33.8688, -', ['-33.8688', '20']],
])('takes a typed pair into %s', async (way, field, text, shown) => {
  await edit(mast, {})
  const at = FIELDS.indexOf(field)
  const input = fields()[at]?.querySelector('input') as HTMLInputElement
  input.focus()
  await type(`.FormField:nth-of-type(${at + 1}) input`, text)
  const read = () => fields().map((one) => one.querySelector('input')?.value)
  // `7 - at` is the other field of the pair, 4 for 3 and 3 for 4. It still shows the stored value,
  // as a pair is not split while it is being typed.
  expect(read()[7 - at]).toBe(field === 'latitude' ? '20' : '10')
  // Only the first case leaves the field by itself; in the others Save has to make the form read
  // the text.
  if (way === 'fields that are left') await settle(() => input.blur())
  await settle(() => triggerSave$.next())
  await pass(500)
  expect(read().slice(3)).toEqual(shown)
  // Shown as latitude and longitude, but saved the other way round.
  const [latitude, longitude] = shown.map(Number) as [number, number]
  expect(onSave.mock.lastCall?.[0]).toEqual({ geo: point([longitude, latitude], 'Scar Top Lane') })
})

it('asks for a name or a code', async () => {
  // The stored code "M-1" is still there, so this message concerns the name alone; the next step
  // empties both.
  await edit(mast, { name: '' })
  expect(fields()[0]?.textContent).toContain('This cannot be blank')
  await edit(mast, { name: '', identifier: '' })
  expect(fields()[1]?.textContent).toContain('The ID and name cannot both be blank.')
})
