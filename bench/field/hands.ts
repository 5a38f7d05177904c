import type angular from 'angular'
import { sessionExpired } from '../../src/auth/actions'
import { REFRESH_TOKEN } from '../../src/auth/tokens'
import { dropText, postTextMessage } from '../../src/comments/store/outbox'
import { getOutbox } from '../../src/comments/store/selectors'
import { offlineImages } from '../../src/files/domain/offline-images'
import { FILE_USAGE } from '../../src/files/file-usage'
import { ADD_FILE_TO_REQUIREMENT } from '../../src/files/uploads/pending-upload'
import type { AnswerDraft } from '../../src/forms/answer-draft'
import { keepAnswers } from '../../src/forms/store/answer-drafts'
import type { Services } from '../../src/platform/services'
import { type ChosenStatus, chooseStatus } from '../../src/tasks/store/kept-statuses'
import { getKeptStatuses } from '../../src/tasks/store/selectors'
import { retryTimer } from '../../src/timers/store/actions'
import { findByTarget, getActiveTimers } from '../../src/timers/store/selectors'

export interface Place {
  /** The place of one file in a requirement. */
  path: string
  requirement: string
}

declare global {
  interface Window {
    angular: typeof angular
    hands: typeof hands
  }
}

/** The size of a photo of 12 megapixels. */
const PHOTO = new Blob([new Uint8Array(4_000_000)])
const WATCHED = 3000

/** The collection of projects' tasks. */
const TASKS = 'tasks'

const get = <Name extends keyof Services & string>(name: Name) =>
  window.angular.element(document.body).injector().get(name) as Services[Name]

const getUserId = () => get('AuthService').getUserId() ?? ''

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

function addFiles(places: Place[], selection: object) {
  // Its note tells of a failure.
  buildUploader(places)
    .onSuccess(selection)
    ?.catch(() => {})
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

/** What a member's hands do in the app, without the way through its pages. */
const hands = {
  /** Takes a photo with a phone; gives the address of the app's copy, if it got one. */
  async takePhoto(place: Place) {
    const shot = await get('DeviceServices').capturePhoto?.('photos')
    if (!shot?.file || !shot.uri) return null
    addFiles([place], shot)
    return shot.uri
  },

  /** Chooses files in a browser, given as Base64. */
  chooseFiles(places: Place[], contents: string[]) {
    const files = contents.map((content, index) => {
      const bytes = Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0))
      return new File([bytes], `${index}.jpg`, { type: 'image/jpeg' })
    })
    addFiles(places, { files })
  },

  /** Chooses large photos at once, and gives the longest frame until they are on their way or done. */
  async chooseLargePhotos(places: Place[]) {
    const files = places.map(
      (_, index) => new File([PHOTO], `${index}.jpg`, { type: 'image/jpeg' }),
    )
    // What comes from a file dialog is there already.
    await watchFrames(100)
    const longest = watchFrames(WATCHED)
    addFiles(places, { files })
    return longest
  },

  /** The device keeps what was seen. */
  seePictures: (pictures: string) => offlineImages.put('seen', pictures),

  /** Writes into a chat; gives what the device calls the message, and who has written it. */
  write(channel: string, message: string, sentAs?: string) {
    const text = { channel, message, callouts: [], requestId: sentAs }
    const { type, payload } = postTextMessage(text)
    const userId = getUserId()
    get('$ngRedux').dispatch({ type, payload: { ...payload, userId } })
    return { id: payload.requestId, userId }
  },

  /** Stops the member's timer of a task, and gives the time; or starts one. */
  pressTimer(task: string) {
    const { dispatch, getState } = get('$ngRedux')
    const getTimers = () => getActiveTimers(getState()).list
    const { start, stop } = window.buildTimerCommands(dispatch)
    const timer = findByTarget(TASKS, task)(getTimers())
    if (typeof timer?.startedAt !== 'number') {
      start({ id: task, collection: TASKS, name: task }, '', timer)
      return null
    }
    stop(timer)
    const stopped = Object.values(getTimers()).find(
      ({ requestId }) => requestId === timer.requestId,
    )
    return { user: getUserId(), task, start: timer.startedAt, end: stopped?.endedAt ?? 0 }
  },

  /** Enters answers into a form, and goes on to something else. */
  fillIn: (payload: AnswerDraft) =>
    void get('$ngRedux').dispatch({ type: keepAnswers.TYPE, payload }),

  getUserId,

  /** Gives a record a status, and goes on to something else; gives what the device calls that. */
  giveStatus(status: ChosenStatus) {
    // Nobody is there to be asked about it.
    const payload = { ...status, isOffline: true }
    get('$ngRedux').dispatch({ type: chooseStatus.TYPE, payload })
    return `${status.collection}/${status.id}/status`
  },

  /** What happens by itself once nothing renews the member's tokens. */
  async expireSession() {
    await get('authCacheService').removeItem(REFRESH_TOKEN)
    get('$ngRedux').dispatch(sessionExpired())
  },

  countUploads: () => get('PersistentUploaderService').size(),

  /** All that the app says is not on the server yet. */
  listUnsent: () => get('unsentWork').getAll(),

  /** Taps "Retry" wherever it stands. */
  retry() {
    get('unsentWork').send()
    const queue = get('PersistentUploaderService')
    for (const { key, refusal } of queue.getAll()) if (refusal) queue.upload(key)
    const { dispatch, getState } = get('$ngRedux')
    for (const { id, requestId, refusal } of Object.values(getActiveTimers(getState()).list))
      if (refusal) dispatch(retryTimer({ id, requestId }))
    for (const kept of Object.values(getKeptStatuses(getState())))
      if (kept.state === 'refused') hands.giveStatus(kept)
    for (const text of getOutbox(getState()).held) {
      hands.write(text.channel, text.message, text.requestId)
      dispatch(dropText(text))
    }
  },
}

window.hands = hands
