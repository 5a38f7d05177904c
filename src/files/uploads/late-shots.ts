import { addWorkPlace } from '~/core-utilities/begun-work'
import { type TellPlace, toStoredAddress, toStoredPath } from '~/core-utilities/device-services'
import type { AuthCacheService } from '~/core-utilities/storage'
import { buildLogger } from '~/files/logger'
import { phoneBridge } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import type { NewUpload } from './pending-upload'

const logger = buildLogger('uploads')

const KEY = 'awaited-shot'
const FOLDER = 'late'

type AwaitedShot = NewUpload & {
  /** Where it may lie, in this order. None while the camera is open. */
  places?: string[]
}

interface Queue {
  add(file: File, data: NewUpload): void
  /** Whether it has the file at an address. */
  has(address: string): boolean
}

/**
 * A phone may end the app while its camera is open, and hands the photo or video over at the next start, or
 * while that is stored. So it is noted what a shot is for, and where it lies, until the queue has it.
 */
export class LateShots {
  private readonly awaited = new Set<AwaitedShot>()

  constructor(
    private readonly cache: AuthCacheService,
    private readonly devices: Services['DeviceServices'],
  ) {}

  async noteDuring<Result>(shot: NewUpload, take: (tellPlace: TellPlace) => PromiseLike<Result>) {
    const endWork = addWorkPlace(() => true)
    try {
      return await this.note(shot, take)
    } finally {
      endWork()
    }
  }

  /** Gives the queue what earlier runs of the app could not. Settles once it has all that lies in the phone. */
  async watch(queue: Queue) {
    const left = this.readLeft()
    phoneBridge.onLateShot(async (address) => {
      const shot = (await left).at(-1)
      if (shot) await this.keep({ ...shot, places: [address] }, queue)
    })
    for (const shot of await left) if (shot.places?.length) await this.keep(shot, queue)
  }

  private async note<Result>(
    { places = [], ...shot }: AwaitedShot,
    work: (tellPlace: TellPlace) => PromiseLike<Result>,
  ) {
    const note = { ...shot, places: [...places] }
    this.awaited.add(note)
    await this.store()
    try {
      return await work((address) => {
        note.places.push(toStoredPath(address))
        return this.store()
      })
    } finally {
      this.awaited.delete(note)
      this.store()
    }
  }

  private async keep({ places = [], ...shot }: AwaitedShot, queue: Queue) {
    const addresses = places.map(toStoredAddress)
    await this.note({ ...shot, places }, async (tellPlace) => {
      if (addresses.some((address) => queue.has(address))) return
      for (const address of addresses) {
        const stored = await this.devices
          .keepPicture?.(FOLDER, address, tellPlace)
          .catch(() => null)
        if (!stored) continue
        queue.add(stored.file, { ...shot, fileUri: stored.uri })
        return
      }
      logger.error({ addresses }, 'A shot from before the start could not be found')
    })
  }

  private async readLeft() {
    const { local, indexed } = this.cache.getCopies<AwaitedShot | AwaitedShot[]>(KEY)
    // When a phone ends the app, the last changes to the local copy may be lost.
    return [(await indexed.catch(() => null)) ?? local ?? []].flat()
  }

  /** Without the notes, the camera works as well. */
  private store() {
    return this.cache.setItem(KEY, [...this.awaited]).catch(() => {})
  }
}
