/*
 * Takes photos on the phone or chooses files at the desk, and compares what reaches the server
 * with the bytes that were invented for them. The path of a photo is its id throughout: `take`
 * notes place and content under it, `isOnServer` finds the file by its slot, and `findFaults`
 * compares contents, counts copies and looks for leftovers in the storage and on the phone. `take`
 * is given out beside the work, so that others can ask for a photo in a certain requirement.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import type { TestServer } from '../../services/test-server'
import { between, inventPhoto } from './invent'
import type { Phone } from './phone'
import { APPROVED_SOON, buildPlaces, OPEN, type Place } from './places'
import type { Device, Work } from './work'

interface Photo extends Place {
  content: Buffer
}

/** For two requirements, of which the office approves one in between, or for a given one. */
export function buildPhotoWork(server: TestServer, dataFolder: string, phone: Phone) {
  const choosePlace = buildPlaces(server, [OPEN, APPROVED_SOON])
  const photos = new Map<string, Photo>()
  const read = (path: string) => server.read(path) as Record<string, { id: string }> | null
  const readFiles = () =>
    Object.entries(server.read('file-metadata') as Record<string, { path: string }>)
  /** The file that lies in the place. */
  const findFile = ({ slot }: Place) => {
    // Goes from the slot to its current asset and from there to the file; a link that is not there
    // yet gives undefined, which counts as not arrived.
    const asset = read(`file-fulfillments/${slot}`)?.currentFileAsset?.id
    return asset && read(`file-assets/${asset}`)?.file?.id
  }

  const take = async (page: Page, device: Device, requirement?: string) => {
    const place = choosePlace(requirement)
    if (device === 'phone') {
      const copy = await page.evaluate((chosen) => window.hands.takePhoto(chosen), place)
      // Read from `shots`, not from the disk, where the app may have removed the file by now.
      // Without a copy there is nothing to wait for, so no id is given.
      const content = copy && phone.shots.get(copy)
      if (!content) return []
      photos.set(place.path, { ...place, content })
      return [place.path]
    }
    // The length is cut to a whole number, so 4.7 gives four files: there are one to four, each
    // with its own slot in the same requirement.
    const chosen = Array.from({ length: between(1, 5) }, () => ({
      ...choosePlace(place.requirement),
      content: inventPhoto(),
    }))
    for (const photo of chosen) photos.set(photo.path, photo)
    await page.evaluate(([places, contents]) => window.hands.chooseFiles(places, contents), [
      chosen.map(({ content: _content, ...own }) => own),
      chosen.map(({ content }) => content.toString('base64')),
    ] as const)
    return chosen.map(({ path }) => path)
  }

  const work: Work = {
    name: 'photos',
    total: 100,
    calls: [
      '/file-gateway/request-upload',
      '/storage',
      '/file-gateway/upload-success',
      'queue/requirements/files/add-file',
    ],
    enter: (page, device) => take(page, device),
    isOnServer: (path) => Boolean(findFile(photos.get(path) as Photo)),
    *findFaults() {
      const files = readFiles()
      for (const photo of photos.values()) {
        const file = findFile(photo)
        // Not a fault here: whether a photo has arrived is what `isOnServer` tells.
        if (!file) continue
        const content = readFileSync(join(dataFolder, 'files', file))
        if (!content.equals(photo.content)) yield `${photo.slot} is damaged`
        // Each path ends in an id of its own, so two records with one path are the same photo sent
        // twice.
        const sent = files.filter(([, file]) => file.path === photo.path).length
        if (sent > 1) yield `${photo.slot} is there ${sent} times`
      }
      const known = new Set(files.map(([id]) => id))
      for (const name of server.filesInStorage())
        if (!known.has(name)) yield `storage keeps ${name} for nobody`
      for (const address of phone.disk.keys())
        if (address.startsWith('file:///data/')) yield `the phone keeps ${address}`
    },
  }
  return { work, take }
}
