import type { Services } from '~/platform/services'

const CACHE_ID = 'AppSettingsService-settings-data'

/** These begin anew on a device whose old cache already knew the app's version. */
const RENEWED = { jpgQuality: 60, cameraResolution: 1600, correctOrientation: true, vidQuality: 1 }

const KEYS = [
  'previousAppVersion',
  'enablePushNotifications',
  'allowCameraEditing',
  ...Object.keys(RENEWED),
]

const isPresent = (value: unknown) => value !== null && value !== undefined

type Stores = Pick<Services, '$persistentCacheFactory' | 'authCacheService'>

/** Moves the settings of an earlier version of the app to where they are kept now. */
export function moveOldSettings({ $persistentCacheFactory, authCacheService }: Stores) {
  const cache = $persistentCacheFactory.get(CACHE_ID) ?? $persistentCacheFactory(CACHE_ID)
  try {
    const isRenewed = isPresent(cache.get('previousAppVersion'))
    for (const key of KEYS) {
      const old = cache.get(key)
      if (!isPresent(old)) continue
      const value = isRenewed && key in RENEWED ? RENEWED[key as keyof typeof RENEWED] : old
      const isText = key === 'jpgQuality' && typeof value === 'string'
      // The local copy is written at once, and that is the one read next.
      authCacheService.setItem(key, isText ? Number.parseFloat(value) : value).catch(() => {})
    }
  } finally {
    for (const key of KEYS) cache.remove(key)
  }
}
