import { catchError, map, of, switchMap, tap } from 'rxjs'
import { fromFetch } from 'rxjs/fetch'
import { withoutQuery } from '~/core-utilities/file-dialog/file-address'
import { createIndexedStore } from '~/core-utilities/storage'
import { readAsDataURL } from '~/core-utilities/streams/read-as-data-url'

export const ZIREZOVO_LOCAL_FORAGE_CONFIG = {
  name: 'zirezovo_db',
  storeName: 'image',
  description:
    'The database to hold base 64 versions of all your images so they are available offline',
}

/** Anything shorter is a damaged copy: "data:image/png;base64," alone takes up to that. */
const SHORTEST_COPY = 31

const MOST_IMAGES = 500

/** A megabyte. Whole files, such as plans, would fill the device. */
const LONGEST_COPY = 1_400_000

const store = createIndexedStore({
  ...ZIREZOVO_LOCAL_FORAGE_CONFIG,
  driver: 'lruStorage',
  cacheSize: MOST_IMAGES,
  lruIndex: `${ZIREZOVO_LOCAL_FORAGE_CONFIG.storeName}-idx`,
})

async function readPicture(answer: Response) {
  if (!answer.ok) throw new Error(`The storage answered ${answer.status}`)
  return answer.blob()
}

const warnOfFailure = (error: unknown) =>
  console.warn('failed to keep a picture for the time without a network', error)

/** The pictures that the device keeps, as data URLs. */
export const offlineImages = {
  async get(cacheId: string) {
    const copy = await store.getItem<string>(cacheId)
    return copy && copy.length >= SHORTEST_COPY ? copy : null
  },
  /** The picture of an address in whatever size it was seen. */
  async findAnySize(url: string) {
    const cacheId = (await store.keys()).find((key) => key.startsWith(`${url}?`))
    return cacheId ? offlineImages.get(cacheId) : null
  },
  put: (cacheId: string, copy: string) => store.setItem(cacheId, copy),

  /**
   * Fetches the picture at an address once, for the screen and for the time without a network. Where its
   * storage lets no page read it, the address itself has to show it.
   */
  fetch: (cacheId: string, url: string) =>
    fromFetch(url, { selector: readPicture }).pipe(
      switchMap((content) => readAsDataURL(new File([content], cacheId, { type: content.type }))),
      map(({ url: copy }) => copy ?? url),
      tap((copy) => {
        if (copy.length <= LONGEST_COPY) offlineImages.put(cacheId, copy).catch(warnOfFailure)
      }),
      catchError((error) => {
        warnOfFailure(error)
        return of(url)
      }),
    ),
}

export const ZirezovoUtil = {
  /** The picture at an address as a data URL, in PNG unless told otherwise. */
  async getImageBase64String(url: string, outputFormat?: string) {
    const image = new Image()
    image.crossOrigin = 'anonymous'
    const isLoaded = new Promise((resolve, reject) => {
      image.onload = resolve
      image.onerror = () => reject(new Error(`${withoutQuery(url)} could not be loaded`))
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
