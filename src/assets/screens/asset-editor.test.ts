/*
 * Tests the asset editor against a hand-made record, a stubbed maps service and a mocked question
 * about conflicts. The services are injected once, before any test runs. Tests open an editor
 * through edit(), type by assigning to its fields, and look at what the record's geo holds
 * afterwards. Geocoder requests leave their callbacks in a shared list, so a look-up ends only
 * when a test replies.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { AssetEditor, injectAssetEditor } from './asset-editor'

vi.mock('~/core-components/entry/conflicts', () => ({ settleConflicts: vi.fn() }))

type Answer = (results: unknown[], status: string) => void

const showMessage = vi.fn()
/**
 * Callbacks of requests that wait for an answer, oldest first; reply() takes from the front.
 */
const answers: Answer[] = []
const maps = {
  Geocoder: class {
    geocode(_request: object, answer: Answer) {
      answers.push(answer)
    }
  },
}
const services = {
  // Resolves at once, so that no save has to sit out its delay.
  $timeout: async () => {},
  $toast: { showMessage },
  MapsService: { mapLoaded: async () => maps },
}
// Has to run before the first editor is made: the constructor already calls the maps service.
injectAssetEditor({ get: (name: keyof typeof services) => services[name] } as never)

/**
 * A timer fires after the promise callbacks that are already due, so what has been resolved is
 * followed up by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

/**
 * Takes GeoJSON order, longitude first, while the editor's coords begin with the latitude: typed
 * ['10', '20'] is expected as [20, 10].
 */
const place = (coordinates: number[] | null, properties?: object) => ({
  type: 'Feature',
  geometry: { type: 'Point', coordinates },
  ...(properties && { properties }),
})

async function edit(record: object) {
  const asset = {
    name: 'Mast',
    avc: 3,
    $errors: { name: [] },
    $validate: () => true,
    $revert: vi.fn(),
    update: vi.fn(async () => {}),
    geo: null as unknown,
    ...record,
  }
  // Applies the change at once, where Angular would put it off to a digest.
  const scope = { $applyAsync: (change: () => void) => change() }
  const editor = new AssetEditor(scope as never, { getModel: () => asset as never })
  // Lets the maps library arrive; until it has, getCoords() returns without asking.
  await settle()
  editor.edit()
  const reply = async (lat: number, lng: number) => {
    const location = { lat: () => lat, lng: () => lng }
    answers.shift()?.([{ geometry: { location } }], 'OK')
    await settle()
  }
  return { asset, editor, reply }
}

beforeEach(() => {
  showMessage.mockClear()
  // Emptied in place, because the geocoder stub pushes to this very array.
  answers.length = 0
  vi.spyOn(console, 'error').mockReturnValue()
  // Vitest runs a function returned from here after the test, which gives the console back.
  return () => vi.restoreAllMocks()
})

/**
 * The property "source" means nothing to the editor; it is there to show that a save carries such
 * extras along.
 */
const stored = place([-73.6, 45.5], { address: 'Quay 1', coordsMatch: false, source: 'survey' })

it.each([
  ['nothing', null, {}, null],
  ['what it was', stored, {}, stored],
  ['a place without properties', place([2, 1]), {}, place([2, 1], { coordsMatch: true })],
  [
    'an address alone',
    stored,
    { coords: ['45.5'] },
    place(null, { address: 'Quay 1', source: 'survey' }),
  ],
  [
    'coordinates alone',
    stored,
    { address: '', coords: ['10', '20'] },
    place([20, 10], { coordsMatch: false, source: 'survey' }),
  ],
  [
    'coordinates as the app writes them',
    null,
    { coords: ['33° 30\' 0.0" S', '70° 45\' 0.0" W'] },
    place([-70.75, -33.5], { coordsMatch: true }),
  ],
  [
    'coordinates that begin with the longitude',
    null,
    { coords: ['70.75 W', '33.5 S'] },
    place([-70.75, -33.5], { coordsMatch: true }),
  ],
])('saves %s', async (_what, geo, typed, saved) => {
  const { asset, editor } = await edit({ geo })
  await Object.assign(editor, typed).save()
  expect(asset.geo).toEqual(saved)
  expect([asset.update.mock.calls.length, editor.isWorking()]).toEqual([1, false])
})

it.each([
  ['address', { address: 'Quay 2' }, [1, 2], 'Quay 2'],
  ['coordinates', { coords: ['4', '3'] }, [3, 4], 'Quay 9'],
])(
  'asks before its %s take the place of what a colleague has entered there',
  async (name, typed, position, text) => {
    const { asset, editor } = await edit({ geo: stored })
    // A colleague's change after editing began: both parts now differ from what the editor read.
    // Only the part that is also typed here is in conflict; the other keeps the colleague's value,
    // so a typed address still ends up at [1, 2].
    asset.geo = place([1, 2], { address: 'Quay 9' })
    vi.mocked(settleConflicts).mockImplementationOnce(async (conflicts) => {
      expect(conflicts.map(({ label }) => label)).toEqual([`assets.properties.${name}.label`])
      // One answer for the one conflict: the member's own value wins.
      return ['mine']
    })
    await Object.assign(editor, typed).save()
    expect(asset.geo).toMatchObject(place(position, { address: text }))
  },
)

it('takes no place for a colleague’s that was sent without a reply', async () => {
  const { asset, editor } = await edit({ geo: stored })
  // Drops the calls of earlier tests, so that the check below counts this one's alone.
  vi.mocked(settleConflicts).mockClear()
  // By the time the update fails, the record already holds Quay 2, while the editor still started
  // from Quay 1. The second save must recognise Quay 2 as its own and not ask about it.
  asset.update.mockRejectedValueOnce(new Error('no reply'))
  Object.assign(editor, { address: 'Quay 2', coords: ['1', '2'] })
  await expect(editor.save()).rejects.toThrow('no reply')
  Object.assign(editor, { address: 'Quay 3', coords: ['3', '4'] })
  await editor.save()
  expect(settleConflicts).not.toHaveBeenCalled()
  expect(asset.geo).toMatchObject(place([4, 3], { address: 'Quay 3' }))
})

it.each([
  ['a place beyond the pole', {}, ['91', '10'], /Latitude must/],
  ['words', {}, ['abc', '10'], /Latitude must/],
  ['two latitudes', {}, ['33 S', '70 N'], /Latitude must/],
  ['decimal commas', {}, ['45', '5', '-73', '6'], /Latitude must/],
  ['no name and no code', { name: '' }, [], /name or ID/],
  ['what its fields forbid', { $validate: () => false }, [], /name or ID/],
])('refuses %s', async (_what, record, coords, text) => {
  const { asset, editor } = await edit(record)
  // For the decimal commas, four texts give four numbers; two are left over after the first pair,
  // so the whole reads as "not a number" and is refused like a place out of range.
  editor.coords = coords
  // The rejection is the record's own $errors object, hence the comparison by identity.
  await expect(editor.save()).rejects.toBe(asset.$errors)
  expect(showMessage).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(text), null, 'error')
  expect([asset.update.mock.calls.length, editor.isWorking()]).toEqual([0, false])
})

it('follows the address, but not over what was typed by hand', async () => {
  const { asset, editor, reply } = await edit({})
  editor.address = 'Quay 2'
  editor.getCoords()
  await reply(45.5, -73.6)
  expect([editor.coords, editor.coordsMatch]).toEqual([['45.500000', '-73.600000'], true])
  editor.coords = ['10', '20']
  // Compares ['10', '20'] with the pair that was found, ['45.500000', '-73.600000'], and so clears
  // coordsMatch; the getCoords() after it then asks nothing.
  editor.coordsBlur()
  editor.getCoords()
  expect(answers).toHaveLength(0)
  // Asks although coordinates were typed, so the answer 1, 2 may replace them.
  editor.updateCoords()
  await reply(1, 2)
  await editor.save()
  expect(asset.geo).toEqual(place([2, 1], { address: 'Quay 2', coordsMatch: true }))
})

it('takes back what was not saved', async () => {
  const { asset, editor } = await edit({ geo: stored })
  Object.assign(editor, { address: 'Elsewhere', coords: ['1', '2'] })
  editor.revert()
  // Back as numbers, latitude first, from the stored [-73.6, 45.5].
  expect([editor.address, editor.coords]).toEqual(['Quay 1', [45.5, -73.6]])
  expect(asset.$revert).toHaveBeenCalledOnce()
})
