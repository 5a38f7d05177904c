/*
 * Builds a piece of field work that takes photos for a requirement and at once gives that
 * requirement the status `submitted`. Both the photos and the status count as entered things, each
 * with an id of its own. At the end, the dates on the server are compared, to find photos that
 * were added after the status had changed.
 */
import type { TestServer } from '../../services/test-server'
import { addCopies } from './copies'
import type { buildPhotoWork } from './photos'
import { OPEN } from './places'
import { readChanges } from './statuses'
import type { Work } from './work'

const REQUIREMENTS = 'file-requirements'

/** Photos that are handed in with their work at once, though they may wait: the office takes none later. */
export function buildHandInWork(
  server: TestServer,
  { work: photos, take }: ReturnType<typeof buildPhotoWork>,
): Work {
  const total = 20
  // Enough for two devices: each entry gives at least one id, and the caller stops a device once
  // it has `total` ids.
  const requirements = addCopies(server, REQUIREMENTS, OPEN, 2 * total, { status: 'pending' })
  /** By what the device calls the status. */
  const handedIn = new Map<string, { requirement: string; paths: string[] }>()
  const findChange = (requirement = '') =>
    readChanges(server, REQUIREMENTS, requirement).find(({ status }) => status === 'submitted')
  // The fifth part of a photo's path is the id of its record. Without a date there, the number is
  // 0 or NaN, which is never later than the change.
  const findDate = (path: string) => {
    const [, , , , slot] = path.split('/')
    return Number(server.read(`file-fulfillments/${slot}/dateCreated`))
  }

  return {
    name: 'photos handed in',
    total,
    calls: ['/api/file-requirements/status', 'queue/requirements/status/update'],
    async enter(page, device) {
      // Taken off the list before anything is awaited, so phone and desk cannot get the same one.
      const requirement = requirements.pop() ?? ''
      const paths = await take(page, device, requirement)
      const status = {
        id: requirement,
        collection: REQUIREMENTS,
        seen: 'pending',
        next: 'submitted',
      }
      const id = await page.evaluate((chosen) => window.hands.giveStatus(chosen), status)
      handedIn.set(id, { requirement, paths })
      return [...paths, id]
    },
    // An id from `giveStatus` is looked up among the status changes; the others are paths of
    // photos, which the photo work can judge.
    isOnServer: (id) =>
      handedIn.has(id)
        ? findChange(handedIn.get(id)?.requirement) !== undefined
        : photos.isOnServer(id),
    *findFaults() {
      for (const { requirement, paths } of handedIn.values()) {
        // Without a change no photo can be too late; `isOnServer` already tells of the missing
        // status. A photo with the very date of the change is in time.
        const { date = Number.POSITIVE_INFINITY } = findChange(requirement) ?? {}
        for (const path of paths)
          if (findDate(path) > date) yield `${path} came after its work was handed in`
      }
    },
  }
}
