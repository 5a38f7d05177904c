import { MAPS_SCRIPT_URL } from '~/core-utilities/constants'
import { buildLogger } from '~/core-utilities/logger'
import { loadMaps, type MapsLibrary } from '~/platform/maps'
import { injectable } from '~/platform/services'

const logger = buildLogger('maps')

export interface MapsService {
  /** Makes the service load as soon as that is possible, once somebody has asked for it. */
  init(): void
  /** Tries once more, if somebody waits. */
  load(): Promise<void>
  /** Resolves with the library, however late it comes; without a key or a network it just waits. */
  mapLoaded(): Promise<MapsLibrary>
  /** The library, once it is there. */
  getMaps(): MapsLibrary | undefined
}

declare module '~/platform/services' {
  interface Services {
    MapsService: MapsService
  }
}

export const buildMapsService = injectable(
  ['FirebaseConnectionService', 'ApiKeysDomain'],
  (FirebaseConnectionService, ApiKeysDomain): MapsService => {
    let resolve: (maps: MapsLibrary) => void
    const promise = new Promise<MapsLibrary>((settle) => {
      resolve = settle
    })
    let maps: MapsLibrary | undefined
    let isWanted = false

    async function load() {
      if (!isWanted || maps || !FirebaseConnectionService.online) return
      try {
        const key = (await ApiKeysDomain.$getKeyChain())?.googleMaps
        if (!key) return
        maps = await loadMaps(MAPS_SCRIPT_URL, key)
        resolve(maps)
      } catch (err) {
        logger.warn({ err }, 'The maps service did not load; the next event tries again')
      }
    }

    return {
      load,
      init() {
        for (const event of ['online', 'resume']) document.addEventListener(event, load)
        window.addEventListener('online', load)
      },
      mapLoaded() {
        isWanted = true
        void load()
        return promise
      },
      getMaps: () => maps,
    }
  },
)
