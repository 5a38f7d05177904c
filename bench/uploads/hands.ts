import type angular from 'angular'
import { FILE_USAGE } from '../../src/files/file-usage'
import { ADD_FILE_TO_REQUIREMENT } from '../../src/files/uploads/pending-upload'
import type { Services } from '../../src/platform/services'

export interface Place {
  /** The place of one file in a requirement. */
  path: string
  requirement: string
}

declare global {
  interface Window {
    angular: typeof angular
    /** Takes a photo for a place as a screen does; gives the address of the app's copy, if it got one. */
    takePhoto(place: Place): Promise<string | null>
    /** Chooses large photos at once, and gives the longest frame until they are on their way or done. */
    choosePhotos(places: Place[]): Promise<number>
    countUploads(): number
    retryUploads(): void
  }
}

// What a member's hands do in the app.

/** The size of a photo of 12 megapixels. */
const PHOTO = new Blob([new Uint8Array(4_000_000)])
const WATCHED = 3000

const get = <Name extends keyof Services & string>(name: Name) =>
  window.angular.element(document.body).injector().get(name) as Services[Name]

function buildUploader(places: Place[]) {
  const requirement = places[0]?.requirement
  const paths = places.map(({ path }) => path)
  return get('PersistentUploaderFactory')({
    getModelId: () => requirement,
    getFilename: () => 'Ground before',
    generateFileRequest: () => ({ path: paths.shift() ?? '' }),
    usage: FILE_USAGE.GALLERY,
    onSuccess: ADD_FILE_TO_REQUIREMENT,
    getLocals: () => ({ id: requirement, collection: 'file-requirements' }),
  })
}

function watchFrames(duration: number) {
  const end = performance.now() + duration
  return new Promise<number>((resolve) => {
    let longest = 0
    let last = performance.now()
    const onFrame = () => {
      const now = performance.now()
      longest = Math.max(longest, now - last)
      last = now
      if (now < end) requestAnimationFrame(onFrame)
      else resolve(longest)
    }
    requestAnimationFrame(onFrame)
  })
}

window.takePhoto = async (place) => {
  const shot = await get('DeviceServices').capturePhoto?.('photos')
  if (!shot?.file || !shot.uri) return null
  // Its note tells of a failure.
  buildUploader([place])
    .onSuccess(shot)
    ?.catch(() => {})
  return shot.uri
}
window.choosePhotos = async (places) => {
  const files = places.map((_, index) => new File([PHOTO], `${index}.jpg`, { type: 'image/jpeg' }))
  // What comes from a file dialog is there already.
  await watchFrames(100)
  const longest = watchFrames(WATCHED)
  buildUploader(places)
    .onSuccess({ files })
    ?.catch(() => {})
  return longest
}
window.countUploads = () => get('PersistentUploaderService').size()
window.retryUploads = () => void get('PersistentUploaderService').tryUploads?.()
