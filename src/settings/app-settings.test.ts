import { describe, expect, it } from 'vitest'
import { CLIENT_VERSION } from '~/core-utilities/constants'
import type { Services } from '~/platform/services'
import { AppSettings } from './app-settings'

const OLD_CACHE = 'AppSettingsService-settings-data'

interface Device {
  stored?: Record<string, unknown>
  old?: Record<string, unknown>
  model?: object
  isBroken?: boolean
}

const build = ({ stored = {}, old = {}, model, isBroken = false }: Device = {}) => {
  const values = new Map(Object.entries(stored))
  const oldValues = new Map(Object.entries(old))
  // Only reading breaks on a broken device; writing still works, so the app version can be stored
  // even then.
  const authCacheService = {
    async getItem(key: string) {
      if (isBroken) throw new Error('unreadable')
      return values.get(key) ?? null
    },
    async setItem(key: string, value: unknown) {
      values.set(key, value)
    },
  }
  const oldCache = {
    get: (key: string) => oldValues.get(key),
    remove: (key: string) => void oldValues.delete(key),
  }
  const settings = new AppSettings({
    authCacheService,
    $ngRedux: { getState: () => ({ model }) },
    $persistentCacheFactory: { get: (id: string) => (id === OLD_CACHE ? oldCache : undefined) },
  } as unknown as Pick<Services, 'authCacheService' | '$ngRedux' | '$persistentCacheFactory'>)
  const volumes: number[] = []
  settings.audioN10nVolume$.subscribe((volume) => volumes.push(volume))
  return { settings, values, oldValues, volumes }
}

/**
 * A timer fires after the pending promise callbacks, and the fakes wait for nothing else, so
 * loading is over by then.
 */
const loaded = () => new Promise((resolve) => setTimeout(resolve))

describe('the app settings', () => {
  it.each([false, true])('begin with their defaults (storage unreadable: %s)', async (isBroken) => {
    const { settings, values, volumes } = build({ isBroken })
    expect(settings.jpgQuality).toBeUndefined()
    await loaded()
    // The spread copies the values only because the constructor defines the properties as
    // enumerable.
    expect({ ...settings }).toMatchObject({
      autoRetryUploads: false,
      enablePushNotifications: true,
      allowCameraEditing: false,
      jpgQuality: 60,
      cameraResolution: 1600,
      correctOrientation: true,
      vidQuality: 1,
      copyToGallery: true,
      useAudioN10ns: true,
      audioN10nVolume: 100,
    })
    // Defaults stay in memory: loading writes nothing but the app version.
    expect([...values]).toEqual([['previousAppVersion', CLIENT_VERSION]])
    expect(volumes).toEqual([100])
  })

  it('read what was stored, but not over what the user changes meanwhile', async () => {
    const { settings, values } = build({ stored: { jpgQuality: '45', vidQuality: 0 } })
    // Written before the stored 0 arrives, so loading finds the name already present and leaves it
    // alone.
    settings.vidQuality = 1
    await loaded()
    expect([settings.jpgQuality, settings.vidQuality, values.get('vidQuality')]).toEqual([45, 1, 1])
  })

  it('begin anew where an entry is damaged', async () => {
    // The first text becomes NaN when converted to a number; the second stays a text where a
    // number belongs. Both fall back to their defaults.
    const { settings } = build({ stored: { jpgQuality: '{"cut', vidQuality: '{"cut' } })
    await loaded()
    expect([settings.jpgQuality, settings.vidQuality]).toEqual([60, 1])
  })

  it('switch the sounds with their volume', async () => {
    const { settings, values, volumes } = build()
    await loaded()
    const setVolume = (volume: unknown) => {
      settings.audioN10nVolume = volume as number
      return [settings.audioN10nVolume, settings.useAudioN10ns]
    }
    // 0 turns the sounds off, and 20 turns them on again because it is louder than 0. Writing 20
    // once more changes nothing, as it is not louder than itself.
    expect(setVolume('0')).toEqual([0, false])
    expect(setVolume(20)).toEqual([20, true])
    expect(setVolume(20)).toEqual([20, true])
    settings.useAudioN10ns = false
    // 10.5 is below the current 20, so sounds that were switched off by hand stay off.
    expect(setVolume('10.5')).toEqual([10.5, false])
    // Each write is told, even the repeated 20; the leading 100 comes from loading.
    expect(volumes).toEqual([100, 0, 20, 20, 10.5])
    expect(values.get('useAudioN10ns')).toBe(false)
  })

  // Without an old app version the old values are kept, with '30' turned into 30. With one, the
  // camera settings begin anew, so 30 becomes 60, while the choice about push is kept.
  it.each([
    [
      { jpgQuality: '30', vidQuality: 0 },
      { jpgQuality: 30, vidQuality: 0 },
    ],
    [
      { previousAppVersion: '1.0.0', jpgQuality: 30, enablePushNotifications: false },
      { jpgQuality: 60, enablePushNotifications: false },
    ],
  ])('take over %j from an earlier version of the app', async (old, expected) => {
    const { settings, values, oldValues } = build({ old })
    await loaded()
    expect(settings).toMatchObject(expected)
    expect(Object.fromEntries(values)).toMatchObject(expected)
    expect(oldValues.size).toBe(0)
  })
})

describe('the camera settings', () => {
  // The null holds no number, so the quality is sought in the next source: the organization's 80
  // if that overrides too, otherwise the user's 60.
  const project = { overrideCameraSettings: true, cameraResolution: 2240, jpgQuality: null }
  const organization = { overrideCameraSettings: true, cameraResolution: 1280, jpgQuality: 80 }

  it.each([
    ['the user', undefined, [1600, 60, 1]],
    [
      'the organization',
      { project: { ...project, overrideCameraSettings: false }, organization },
      [1280, 80, 1],
    ],
    ['the project first', { project, organization }, [2240, 80, 1]],
    [
      'a project that wants the largest photos',
      { project: { ...project, cameraResolution: 0 } },
      [0, 60, 1],
    ],
  ])('come from %s', async (_, model, expected) => {
    const { settings } = build({ model })
    await loaded()
    const { cameraResolution, jpgQuality, vidQuality } = settings.getCameraSettings()
    expect([cameraResolution, jpgQuality, vidQuality]).toEqual(expected)
  })
})
