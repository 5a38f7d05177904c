/*
 * Drives the form's controller with hand-made services, so that an answer to an address arrives
 * only when a test releases it. `open` builds the form, and its `reply` answers the oldest waiting
 * question, which lets a test change the form between question and answer. The cases cover when
 * found coordinates are filled in, what a save stores as the place, and which input is refused
 * before anything is created.
 */
import { expect, it, vi } from 'vitest'
import { stateWith } from '~/app/model/test-state'
import { CreateAssetController } from './create-asset-controller'

type Answer = (results: unknown[], status: string) => void

/**
 * The timer fires after the promise callbacks that are already waiting, so their effects can be
 * seen once this resolves.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

async function open() {
  const asked: { address: string; answer: Answer }[] = []
  const maps = {
    Geocoder: class {
      /**
       * Keeps the question instead of answering it; `reply` takes the questions in the order in
       * which they came.
       */
      geocode({ address }: { address: string }, answer: Answer) {
        asked.push({ address, answer })
      }
    },
  }
  // A `function`, since `this` has to be the model on which `create` is called. The copy it
  // returns shows what the model held at that moment.
  const create = vi.fn(async function (this: object) {
    return { ...this, $id: 'a1' }
  })
  const $toast = { showMessage: vi.fn() }
  const form = new CreateAssetController(
    { $watch: () => {}, $applyAsync: (change: () => void) => change() } as never,
    [document.createElement('form')] as never,
    { getState: () => stateWith({ organization: { $id: 'o1' } }) } as never,
    $toast as never,
    { text: (text: string) => text } as never,
    { $factory: { create: () => ({ create }) } } as never,
    { mapLoaded: async () => maps } as never,
  )
  await settle()
  const reply = async (lat: number, lng: number) => {
    const location = { lat: () => lat, lng: () => lng }
    // With no question waiting, this does nothing.
    asked.shift()?.answer([{ geometry: { location } }], 'OK')
    await settle()
  }
  return { form, asked, reply, create, $toast }
}

it('fills in where an address is, again when the address changes', async () => {
  const { form, asked, reply } = await open()
  form.address = 'Quay 1'
  form.getCoords()
  form.address = 'Quay 2'
  // Answers the question for 'Quay 1' while the form already says 'Quay 2': the answer is dropped,
  // and the new address is asked for instead.
  await reply(1, 2)
  expect([form.coords, asked[0]?.address]).toEqual([[], 'Quay 2'])
  await reply(45.5, -73.6)
  // Found numbers become text with six decimals: 45.5 is shown as '45.500000'.
  expect(form.coords).toEqual(['45.500000', '-73.600000'])
  form.address = 'Quay 3'
  form.getCoords()
  await reply(3, 4)
  expect(form.coords).toEqual(['3.000000', '4.000000'])
})

it('leaves alone what was typed by hand, and the form that came after', async () => {
  const { form, asked, reply } = await open()
  form.address = 'Quay 1'
  form.getCoords()
  // Typed while the question is still open, so the answer 1, 2 must not replace it.
  form.coords = ['10', '20']
  await reply(1, 2)
  expect(form.coords).toEqual(['10', '20'])
  form.coordsBlur()
  form.getCoords()
  // With coordinates in the form, `getCoords` asks nothing.
  expect(asked).toEqual([])
  form.resetModel()
  form.address = 'Quay 1'
  form.getCoords()
  form.resetModel()
  // The same address as before the reset, so comparing addresses can't tell the two questions
  // apart. The answer 1, 2 belongs to the former form and is dropped; 3, 4 belongs to this one.
  form.address = 'Quay 1'
  form.getCoords()
  await reply(1, 2)
  expect(form.coords).toEqual([])
  await reply(3, 4)
  expect(form.coords).toEqual(['3.000000', '4.000000'])
})

it('saves with the coordinates that are still being looked up', async () => {
  const { form, reply } = await open()
  Object.assign(form.model, { name: 'Mast' })
  form.address = 'Quay 1'
  form.getCoords()
  // Called before the answer is there: the save has to wait for it, and must not read the empty
  // coordinates too early.
  const saved = form.save()
  await reply(45.5, -73.6)
  expect(await saved).toMatchObject({ geo: { geometry: { coordinates: [-73.6, 45.5] } } })
})

/**
 * GeoJSON puts the longitude first, so what is typed as 45.5, -73.6 is expected as [-73.6, 45.5].
 */
const point = (coordinates: number[] | null) => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates },
})

it.each([
  ['coordinates alone', '', ['45.5', '-73.6'], point([-73.6, 45.5])],
  ['a pair without a comma', '', ['45.5 N 73.6 W'], point([-73.6, 45.5])],
  ['an address alone', 'Quay 1', [], { ...point(null), properties: { address: 'Quay 1' } }],
  ['one coordinate only', '', ['45.5'], null],
  ['what is left after a refused save', '', [], null],
])('saves %s', async (_what, address, coords, geo) => {
  const { form } = await open()
  // The model starts with a place, as it would after a save that the server refused. The cases
  // that expect null show that this old place is cleared.
  Object.assign(form.model, { identifier: 'M-1', geo: point([10, 20]) })
  Object.assign(form, { address, coords })
  expect(await form.save()).toMatchObject({ $id: 'a1', identifier: 'M-1' })
  expect(form.model.geo).toEqual(geo)
})

it.each([
  ['no name and no code', {}, [], /name or ID/],
  ['a place beyond the pole', { name: 'Mast' }, ['91', '10'], /Latitude must/],
  ['decimal commas', { name: 'Mast' }, ['45', '5', '-73', '6'], /Latitude must/],
  ['words', { name: 'Mast' }, ['north', '10'], /Latitude must/],
  ['what it can read half of', { name: 'Mast' }, ['45 deg 30 N', '73 deg 36 W'], /Latitude must/],
])('refuses %s', async (_what, model, coords, text) => {
  const { form, create, $toast } = await open()
  Object.assign(form.model, model)
  form.coords = coords
  // The rejection is the plain text itself and not an `Error`, so it can be matched directly.
  await expect(form.save()).rejects.toMatch(text)
  expect($toast.showMessage).toHaveBeenCalledExactlyOnceWith(
    expect.stringMatching(text),
    null,
    'error',
  )
  expect(create).not.toHaveBeenCalled()
})
