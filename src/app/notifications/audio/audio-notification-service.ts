import { debounceTime } from 'rxjs'
import { getIsAuthenticated } from '~/auth/selectors'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { type Services, withServices } from '~/platform/services'
import { AUDIO_NOTIFICATIONS, type AudioNotification, AudioNotificationSounds } from './sounds'

const ID = 'AudioNotificationService'
/** A play counts as done after this time, whatever the sound's length. */
const DURATION = 500
const VOLUME_PAUSE = 100

const FORMATS = { ogg: 'audio/ogg', mp3: 'audio/mpeg' } as const

const noSupport = () => new Error('browser does not support audio')

/** Plays the app's sounds, as loud as the user wants them. */
export class AudioNotificationService {
  /** By type; null once the page has turned out unable to play any. */
  private elements: Map<AudioNotification, HTMLAudioElement> | null = new Map()

  constructor(private readonly services: Pick<Services, '$settings' | '$ngRedux'>) {
    services.$settings.audioN10nVolume$
      .pipe(debounceTime(VOLUME_PAUSE))
      .subscribe((volume) => this.changeVolume(volume / 100))
  }

  playLogin = () => this.playFor('login')
  playLogout = () => this.playFor('logout')
  playMessage = () => this.playFor('message')
  playNegative = () => this.playFor('negative')
  playPositive = () => this.playFor('positive')

  async playFor(type: AudioNotification): Promise<unknown> {
    if (!AUDIO_NOTIFICATIONS.includes(type)) throw new Error(`unsupported type: '${type}'`)
    const element = this.initSound(type)
    if (!element) throw noSupport()
    if (!this.services.$settings.useAudioN10ns) return null
    const result = await element.play()
    await new Promise((done) => setTimeout(done, DURATION))
    return result
  }

  /** In the browser a member's sounds come from a server that may be out of reach. */
  canLoadAudio() {
    const state = this.services.$ngRedux.getState()
    return isPhoneBuild() || state.settings.serverStatus.isOnline || !getIsAuthenticated(state)
  }

  changeVolume(volume: number) {
    try {
      for (const element of this.elements?.values() ?? []) element.volume = volume
    } catch {
      console.warn('browser does not support audio volume property')
    }
  }

  private initSound(type: AudioNotification) {
    if (!this.elements || !this.canLoadAudio()) return null
    const known = this.elements.get(type)
    if (known) return known
    try {
      const element = this.buildElement(type)
      this.elements.set(type, element)
      this.changeVolume((this.services.$settings.audioN10nVolume ?? 100) / 100)
      return element
    } catch {
      // A page that cannot play one sound plays none.
      this.elements = null
      return null
    }
  }

  private buildElement(type: AudioNotification) {
    const element = document.createElement('audio')
    const format = (['ogg', 'mp3'] as const).find((name) => element.canPlayType(FORMATS[name]))
    if (!format) throw noSupport()
    element.id = `${ID}_${type}`
    element.style.cssText = 'height: 0; width: 0'
    element.src = AudioNotificationSounds[type][format]
    element.addEventListener('error', () => this.destroySound(type))
    document.body.append(element)
    return element
  }

  /** The next play of the type tries anew. */
  private destroySound(type: AudioNotification) {
    this.elements?.get(type)?.remove()
    this.elements?.delete(type)
  }
}

export const buildAudioNotificationService = withServices(
  ['$settings', '$ngRedux'],
  (services) => new AudioNotificationService(services),
)

declare module '~/platform/services' {
  interface Services {
    audioNotificationService: AudioNotificationService
  }
}
