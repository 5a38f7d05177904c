import { createIndexedStore } from '~/core-utilities/storage'

export const ZIREZOVO_LOCAL_FORAGE_CONFIG = {
  name: 'zirezovo_db',
  storeName: 'image',
  description:
    'The database to hold base 64 versions of all your images so they are available offline',
}

/** Anything shorter is a damaged copy: "data:image/png;base64," alone takes up to that. */
const SHORTEST_COPY = 31

const MOST_IMAGES = 500

const store = createIndexedStore({
  ...ZIREZOVO_LOCAL_FORAGE_CONFIG,
  driver: 'lruStorage',
  cacheSize: MOST_IMAGES,
  lruIndex: `${ZIREZOVO_LOCAL_FORAGE_CONFIG.storeName}-idx`,
})

/** The thumbnails that the device keeps, as data URLs. */
export const offlineImages = {
  async get(cacheId: string) {
    const copy = await store.getItem<string>(cacheId)
    return copy && copy.length >= SHORTEST_COPY ? copy : null
  },
  put: (cacheId: string, copy: string) => store.setItem(cacheId, copy),
}

export const ZirezovoUtil = {
  /** The picture at an address as a data URL, in PNG unless told otherwise. */
  async getImageBase64String(url: string, outputFormat?: string) {
    const image = new Image()
    image.crossOrigin = 'anonymous'
    const isLoaded = new Promise((resolve, reject) => {
      image.onload = resolve
      image.onerror = () => reject(url)
    })
    image.src = url
    await isLoaded
    const canvas = document.createElement('canvas')
    canvas.width = image.naturalWidth
    canvas.height = image.naturalHeight
    canvas.getContext('2d')?.drawImage(image, 0, 0)
    return canvas.toDataURL(outputFormat)
  },
}
