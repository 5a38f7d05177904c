import { addWorkPlace } from '~/core-utilities/begun-work'
import type { AuthCacheService } from '~/core-utilities/storage'
import { buildLogger } from '~/files/logger'
import { phoneBridge } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import type { NewUpload } from './pending-upload'

const logger = buildLogger('uploads')

const KEY = 'awaited-shot'
const FOLDER = 'late'

/**
 * A phone may end the app while its camera is open, and hands the photo or video over at the next start.
 * What it is for is noted before the camera opens.
 */
export class LateShots {
  constructor(
    private readonly cache: AuthCacheService,
    private readonly devices: Services['DeviceServices'],
  ) {}

  async noteDuring<Result>(shot: NewUpload, take: () => PromiseLike<Result>) {
    const endWork = addWorkPlace(() => true)
    // Without the note, the camera works as well.
    await this.cache.setItem(KEY, shot).catch(() => {})
    try {
      return await take()
    } finally {
      endWork()
      this.forget()
    }
  }

  watch(add: (file: File, data: NewUpload) => void) {
    phoneBridge.onLateShot(async (address) => {
      try {
        const shot = await this.cache.getItem<NewUpload>(KEY)
        const stored = shot && (await this.devices.keepPicture?.(FOLDER, address))
        if (stored) add(stored.file, { ...shot, fileUri: stored.uri })
        this.forget()
      } catch (err) {
        logger.error({ err }, 'A shot from before the start could not be kept')
      }
    })
  }

  private forget() {
    this.cache.removeItem(KEY).catch(() => {})
  }
}
