import { APP_NAME } from '~/core-utilities/constants'
import { getExtension, sanitizeFilePath } from '~/core-utilities/file-names'
import {
  answerOf,
  type CapturedFile,
  type PictureOptions,
  phoneBridge,
  type VideoFormat,
} from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { platform } from './device'
import {
  buildSaveFile,
  type CaptureResult,
  readStored,
  readStoredFile,
  SHARED_STORAGE,
  type TellPlace,
} from './phone-storage'

const LONGEST_COPY_TO_GALLERY = 1500
const LONGEST_LOOK_AT_VIDEO = 1000

const tellNobody: TellPlace = () => {}

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

function required<Service>(service: Service | null, name: string): Service {
  if (!service) throw new Error(`The phone offers no ${name}`)
  return service
}

const VIDEO_OPTIONS = { limit: 1, quality: 1 }

function normalizeVideoResult(result: CapturedFile[]) {
  if (!Array.isArray(result)) {
    console.log('debugging capture video. result:', result)
    return undefined
  }
  const path = result[0]?.fullPath
  return path && !path.includes('file://') ? `file://${path}` : path
}

async function logMetadata(file: CapturedFile) {
  const format = await answerOf<VideoFormat>((...answer) => file.getFormatData(...answer))
  console.log(`capture bitrate: ${file.size / format.duration}`)
  console.log(`capture resolution: ${format.width}x${format.height}`)
  console.log(`capture duration: ${format.duration}`)
}

/** A failure gives the error itself in place of a result: callers look for `file`. */
export type CaptureOutcome = Partial<CaptureResult>

type Capture<More extends unknown[] = []> = (
  /** The folder below the app's storage root. */
  path?: string | null,
  /** Not used: each stored file gets a name of its own. */
  name?: string | null,
  /** Its first call also says that the camera, or what stood in its place, has closed. */
  ...more: [...More, tellPlace?: TellPlace]
) => Promise<CaptureOutcome>

export interface PhoneCapture {
  capturePhoto: Capture
  /** Rejects when nothing was recorded. */
  captureVideoStream: Capture
  /** Rejects when nothing was picked. */
  selectPhotoFromGallery: Capture<[allowAllTypes?: boolean]>
  captureMobileFile: Capture
  /** Stores what the camera has taken already. Without `tellPlace` it also stays where it was. */
  keepPicture(
    path: string | null | undefined,
    address: string,
    tellPlace?: TellPlace,
  ): Promise<CaptureResult>
}

/** Takes or picks photos, videos and files, and keeps a copy of each in the app's own storage. */
export const buildPhoneCapture = injectable(
  ['$log', '$settings', 'FirebaseUtil'],
  ($log, $settings, FirebaseUtil): PhoneCapture => {
    const saveFile = buildSaveFile(FirebaseUtil, $log)

    /** A shot exists only here: where no room is left, it stays where the camera has put it. */
    const storeShot: PhoneCapture['keepPicture'] = (path, address, tellPlace) =>
      saveFile(sanitizeFilePath(path), address, { tellPlace })
        .then(readStored)
        .catch((error) =>
          readStoredFile(address).catch(() => {
            throw error
          }),
        )

    const giveError =
      (step: string) =>
      (error: unknown): CaptureOutcome => {
        $log.debug(`${step} failed. return type ${typeof error}`)
        return error as CaptureOutcome
      }

    const getCameraOptions = (
      source: PictureOptions['source'],
      allowAllTypes: boolean,
    ): PictureOptions => {
      const { jpgQuality, cameraResolution } = $settings.getCameraSettings()
      return {
        source,
        allowAllTypes,
        quality: jpgQuality,
        targetWidth: cameraResolution,
        targetHeight: cameraResolution,
        correctOrientation: $settings.correctOrientation,
        allowEdit: false,
        saveToPhotoAlbum: Boolean(
          source === 'camera' && platform.isIOS() && $settings.copyToGallery,
        ),
        popover: { x: 0, y: 32, width: 320, height: 480 },
      }
    }

    const takePicture = async (source: PictureOptions['source'], allowAllTypes = false) =>
      required(phoneBridge.camera, 'camera').takePicture(getCameraOptions(source, allowAllTypes))

    /**
     * Hands the picture on in any case, and soon, whatever becomes of the copy. An iPhone's camera
     * makes the copy itself.
     */
    const copyToGallery = async (address: string) => {
      if (!$settings.copyToGallery || !platform.isAndroid()) return
      const copy = saveFile(`Pictures/${APP_NAME}`, address, { root: SHARED_STORAGE })
      const settled = copy.catch((error) => $log.debug(`image copy failed: ${error}`))
      await Promise.race([settled, wait(LONGEST_COPY_TO_GALLERY)])
    }

    return {
      keepPicture: storeShot,

      capturePhoto: (path, _name, tellPlace = tellNobody) =>
        takePicture('camera')
          .then(async (address) => {
            await tellPlace(address)
            await copyToGallery(address)
            return storeShot(path, address, tellPlace)
          })
          .catch(giveError('capturePhoto getPicture')),

      async captureVideoStream(path, _name, tellPlace = tellNobody) {
        const recorder = required(phoneBridge.videoRecorder, 'video recorder')
        const result = await recorder.record(VIDEO_OPTIONS)
        const look = result?.[0] && logMetadata(result[0]).catch(giveError('logMetadata'))
        const address = normalizeVideoResult(result)
        if (!address) throw new Error('No file captured')
        await tellPlace(address)
        // The phone looks for it where it has put it.
        await Promise.race([look, wait(LONGEST_LOOK_AT_VIDEO)])
        return storeShot(path, address, tellPlace).catch(giveError('captureVideo getVideo'))
      },

      async selectPhotoFromGallery(path, _name, allowAllTypes, tellPlace = tellNobody) {
        const address = await takePicture('gallery', allowAllTypes)
        tellPlace(address)
        // A failure to read the stored picture is not caught here.
        return saveFile(sanitizeFilePath(path), address).then(
          readStored,
          giveError('capturePhoto selectPhotoFromGallery'),
        )
      },

      captureMobileFile: (path, _name, tellPlace = tellNobody) =>
        Promise.resolve()
          .then(() => required(phoneBridge.fileChooser, 'file chooser').choose())
          .then(async ({ address, name }) => {
            tellPlace(address)
            const extension = getExtension(name)
            const copy = await saveFile(sanitizeFilePath(path), address, { extension })
            return { ...(await readStored(copy)), name }
          })
          .catch(giveError('captureMobileFile')),
    }
  },
)
