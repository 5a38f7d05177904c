import { combineReducers } from 'redux'
import { BehaviorSubject } from 'rxjs'
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import type { NoteState } from '~/app/notifications/note'
import { NotificationService } from '~/app/notifications/notification-service'
import { system } from '~/app/notifications/system-state'
import { hasNoAnswer } from '~/core-utilities/failures'
import { ownChange$ } from '~/core-utilities/own-changes'
import { getApiToken } from '~/core-utilities/rest-access'
import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import { eventually } from '~/domain/realtime/test-client'
import { FILE_USAGE } from '~/files/file-usage'
import type { HttpRequestConfig } from '~/platform/http-client'
import { FAKE_ROOT, installFakePhone } from '~/platform/phone-bridge/fake-phone'
import { getServices, type Services } from '~/platform/services'
import { buildTestStore } from '~/state/epics/test-store'
import { pushId } from '../../../services/data/push-id'
import { DeviceCopies } from './device-copies'
import { LateShots } from './late-shots'
import {
  ADD_FILE_TO_REQUIREMENT,
  getWaitingReason,
  type NewUpload,
  PENDING,
  type PendingUploadRecord,
  UPLOADED,
  UPLOADING,
} from './pending-upload'
import { PhoneUploaderService } from './phone-uploader-service'
import { sendFilesOf } from './send-before-status'
import { buildDevice } from './test-device'
import { FileDataCacheService } from './upload-store'
import { NEEDS, PersistentUploaderService, type UploaderNeeds } from './uploader-service'

const target = vi.hoisted(() => ({ isPhone: false, serverUrl: '' }))
vi.mock('~/core-utilities/build-target', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isPhoneBuild: () => target.isPhone,
}))
vi.mock('~/core-utilities/failures', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  getRetryDelay: () => 20,
}))
vi.mock('~/platform/http-client', async (importOriginal) => {
  const original = await importOriginal<typeof import('~/platform/http-client')>()
  const sendHttpRequest = (config: HttpRequestConfig) =>
    original.sendHttpRequest({
      ...config,
      url: config.url.replace(location.origin, target.serverUrl),
    })
  return { ...original, sendHttpRequest }
})

const ADD_FILE = 'queue/requirements/files/add-file'

let app: SampleApp
let phone: ReturnType<typeof installFakePhone>
let requirement: string
let folder: string

beforeAll(async () => {
  phone = installFakePhone()
  app = await startSampleApp('user')
  target.serverUrl = app.server.url
  requirement = app.idOf('file-requirements', 'Ground before')
  const { org, prj, task } = app.server.read(`file-requirements/${requirement}`) as {
    [name: string]: string
    task: never
  }
  folder = [org, prj, (task as { id: string }).id, requirement].join('/')
  return async () => {
    await app.stop()
    phone.remove()
  }
})
beforeEach(() => {
  target.isPhone = false
  phone.navigator.connection.type = 'wifi'
  app.server.clearFaults()
  app.reports.length = 0
})

const shoot = (name: string) =>
  new File([`content of ${name}`], `${name}.jpg`, { type: 'image/jpeg' })

/** A new place in the requirement, and what the queue is told of a file for it. */
function prepare(name: string) {
  const slot = pushId()
  const data: NewUpload = {
    modelId: requirement,
    usage: FILE_USAGE.GALLERY,
    filename: name,
    path: `${folder}/${slot}/${pushId()}`,
    onSuccess: ADD_FILE_TO_REQUIREMENT,
    onSuccessLocals: { id: requirement, collection: 'file-requirements' },
  }
  return { slot, data }
}

const keepPicture = vi.fn(async (_folder: string, uri: string) => {
  const file = phone.files.get(uri)
  if (!file) throw new Error('Not found')
  return { uri, file }
})

const confirm = vi.fn()

/** A run of the app on a device. */
async function start(device = buildDevice()) {
  const online$ = new BehaviorSubject(true)
  const connection = {
    online$,
    get online() {
      return online$.value
    },
  }
  const notifications = new NotificationService({
    $ngRedux: buildTestStore(combineReducers({ system }) as never, []),
    $toast: { showMessageSync: () => 0, dismiss() {} },
    audioNotificationService: { playPositive: async () => 0, playNegative: async () => 0 },
  } as never)
  const cache = device.startCache()
  const own = {
    $popup: { confirm },
    $settings: { loaded: Promise.resolve(), autoRetryUploads: false },
    $translate: { text: (key: string) => key },
    DeviceServices: {
      isHighSpeed: () => phone.navigator.connection.type !== '2g',
      keepPicture,
    },
    FirebaseConnectionService: connection,
    NotificationService: notifications,
    fileDataCacheService: new FileDataCacheService(cache, device.startCacheFactory()),
  }
  const names = NEEDS.filter((name) => !(name in own))
  const services = {
    ...getServices({ get: app.get } as never, names),
    ...own,
  } as unknown as UploaderNeeds
  const queue: Services['PersistentUploaderService'] = target.isPhone
    ? new PhoneUploaderService(
        services,
        new DeviceCopies(cache),
        new LateShots(cache, services.DeviceServices),
      )
    : new PersistentUploaderService(services)
  await queue.init()

  const take = (name: string, more: Partial<NewUpload> = {}) => {
    const { slot, data } = prepare(name)
    const file = shoot(name)
    const fileUri = target.isPhone ? `${FAKE_ROOT}shots/${slot}.jpg` : undefined
    if (fileUri) phone.files.set(fileUri, file)
    const key = queue.addFile(file, { ...data, fileUri, ...more })
    return { key, slot, fileUri }
  }
  /** What its note says, and the button that it offers. */
  const noteOf = (noteId: number | undefined) => {
    const note = notifications.getNotification(noteId ?? -1)
    const { name, message, __noteState: state, actions, mayGo } = note ?? {}
    return {
      name,
      message,
      retry: actions?.[state as NoteState]?.handler,
      mayGo,
    }
  }
  const latestNote = (name: string) =>
    Array.from({ length: 100 }, (_, id) => noteOf(id)).findLast((note) => note.name?.endsWith(name))
  return { device, queue, latestNote, online$, take }
}

/** What lies in a place of the requirement. */
async function readSlot(slot: string) {
  const read = (path: string) => app.server.read(path) as Record<string, { id: string }> | null
  const asset = read(`file-fulfillments/${slot}`)?.currentFileAsset?.id
  const id = asset && read(`file-assets/${asset}`)?.file?.id
  if (!id) return null
  const { url } = (await (
    await fetch(`${app.server.url}/file-gateway/files/${id}`, {
      headers: { Authorization: `Bearer ${getApiToken()}` },
    })
  ).json()) as { url: string }
  return (await fetch(url)).text()
}

/** How often the file for a place was sent. */
const countSends = (slot: string) =>
  app.server
    .callsTo('/file-gateway/request-upload')
    .filter(({ body }) => body.includes(`/${slot}/`)).length

const listened = vi.spyOn(document, 'addEventListener')

/** Ends a run of the app, without a word to it, and begins the next. */
async function restart({ device }: Awaited<ReturnType<typeof start>>) {
  await new Promise((done) => setTimeout(done, 50))
  // What has ended no longer hears that the phone resumes.
  for (const [type, listener] of listened.mock.calls)
    if (type === 'resume') document.removeEventListener(type, listener)
  return start(device)
}

const isEmpty = ({ queue }: Awaited<ReturnType<typeof start>>) =>
  eventually(() => expect(queue.size()).toBe(0))

const giveUpAll = ({ queue }: Awaited<ReturnType<typeof start>>) => {
  for (const { key } of queue.getAll()) queue.removeFile(key)
}

describe('in the browser', () => {
  it('a file goes into its requirement, and its record goes', async () => {
    const run = await start()
    const { key, slot } = run.take('Roof')
    expect(run.latestNote('Roof')?.name).toBe('Uploading Roof')
    const listSyncs = vi.fn()
    const syncing = ownChange$.subscribe(listSyncs)
    await run.queue.upload(key)
    await isEmpty(run)
    syncing.unsubscribe()
    expect(listSyncs).toHaveBeenCalledOnce()
    expect(await readSlot(slot)).toBe('content of Roof')
    expect(run.latestNote('Roof')?.name).toBe('Uploaded Roof')
    const [call] = app.server
      .callsTo('/file-gateway/request-upload')
      .filter(({ body }) => body.includes(slot))
    expect(JSON.parse(call?.body ?? '')).toMatchObject({
      user: app.userId,
      filename: 'Roof.jpg',
      name: null,
      bucket: null,
      firebasePath: null,
      attachable: null,
      usage: 'gallery',
      method: 'put',
      headers: { 'Content-Type': 'image/jpeg' },
    })
  })

  it('what a lost network holds up goes on by itself, each file once', async () => {
    const run = await start()
    const { queue, online$ } = run
    const taken = Array.from({ length: 20 }, (_, index) => run.take(`Bolt ${index}`))
    for (const { key } of taken.slice(0, 16)) queue.upload(key)
    online$.next(false)
    const refused = await Promise.allSettled(taken.slice(16).map(({ key }) => queue.upload(key)))
    expect(refused.map(({ status }) => status)).toEqual(Array(4).fill('rejected'))
    const isStored = ({ uploadStatus }: PendingUploadRecord) => uploadStatus === UPLOADED
    await eventually(() => expect(queue.getAll().filter(isStored)).toHaveLength(14))
    expect(queue.getByKey(requirement).meta).toEqual({ hasInProgress: true, hasPending: false })
    online$.next(true)
    await isEmpty(run)
    expect(taken.map(({ slot }) => countSends(slot))).toEqual(Array(20).fill(1))
    expect(await readSlot(taken[19]?.slot ?? '')).toBe('content of Bolt 19')
  })

  it('tells an item of its own uploads alone, at each step', async () => {
    const run = await start()
    const steps: unknown[] = []
    run.queue
      .getByKey$('mine')
      .subscribe(({ files }) => steps.push(files[0]?.uploadStatus ?? 'none'))
    await run.queue.upload(run.take('Theirs').key)
    expect(steps).toEqual(['none'])
    const takeMine = async (more?: Partial<NewUpload>) =>
      run.queue.upload(run.take('Mine', { modelId: 'mine', ...more }).key)
    const readSteps = () => steps.splice(0).filter((step, index, all) => step !== all[index - 1])
    await takeMine()
    await isEmpty(run)
    expect(readSteps()).toEqual(['none', PENDING, UPLOADING, UPLOADED, 'none'])
    const refused = { onSuccessLocals: { id: 'gone', collection: 'file-requirements' } }
    await takeMine(refused)
    await eventually(() => expect(run.queue.getAll()[0]?.refusal).toBeDefined())
    expect(readSteps()).toEqual([PENDING, UPLOADING, UPLOADED, PENDING])
    giveUpAll(run)
  })

  it('a file whose transfer breaks waits in its place, and goes on by itself', async () => {
    const run = await start()
    const failed = vi.fn()
    app.get('EventBus').on('event:FileUploadError', failed)
    app.server.addFault({ path: '/storage', status: 500 })
    const { key, slot } = run.take('Weld')
    await expect(run.queue.upload(key)).rejects.toMatchObject({ status: 500 })
    run.online$.next(false)
    await eventually(() => expect(run.queue.getByKey(requirement).meta.hasInProgress).toBe(true))
    expect(run.latestNote('Weld')).toMatchObject({
      name: 'Uploading Weld',
      message: 'unsent.unstored.label',
      retry: undefined,
    })
    expect(failed).toHaveBeenCalledOnce()
    expect(failed.mock.calls[0]?.[1]).toMatchObject({ key, modelId: requirement })
    run.online$.next(true)
    await isEmpty(run)
    await eventually(() => expect(run.latestNote('Weld')?.name).toBe('Uploaded Weld'))
    expect(await readSlot(slot)).toBe('content of Weld')
  })

  it.each(['/file-gateway/request-upload', ADD_FILE])(
    'a file refused by %s keeps its place, and its note tries it again',
    async (path) => {
      const run = await start()
      app.server.addFault({ path, status: 403 })
      const { key, slot } = run.take('Bracket')
      await run.queue.upload(key).catch(() => {})
      await eventually(() => expect(run.latestNote('Bracket')?.retry).toBeDefined())
      expect(run.latestNote('Bracket')?.message).toBe('failure.permission.message')
      expect(run.queue.getByKey(requirement).files).toMatchObject([{ key, uploadStatus: PENDING }])
      run.latestNote('Bracket')?.retry?.()
      await eventually(() => expect(run.latestNote('Bracket')?.name).toBe('Uploaded Bracket'))
      expect([countSends(slot), await readSlot(slot)]).toEqual([1, 'content of Bracket'])
    },
  )

  it.each([
    [413, 'files.uploads.too.large.message'],
    [403, 'files.uploads.refused.message'],
  ])(
    'a file that the storage refuses with a %i under a new address, too, is sent no third time',
    async (status, why) => {
      for (const isPhone of [false, true]) {
        target.isPhone = isPhone
        const run = await start()
        app.server.addFault({ path: '/storage', status, times: 2 })
        const { key, slot } = run.take('Film')
        await run.queue.upload(key).catch(() => {})
        expect(run.queue.getFileData(key)?.refusal).toBeUndefined()
        run.online$.next(false)
        run.online$.next(true)
        if (isPhone) await run.queue.tryUploads?.()
        await eventually(() => expect(run.latestNote('Film')?.message).toBe(why))
        run.online$.next(false)
        run.online$.next(true)
        expect([countSends(slot), run.queue.getFileData(key)?.refusal]).toEqual([2, why])
        giveUpAll(run)
      }
    },
  )

  it('a file for what has gone is given up with its note, by a member who was asked', async () => {
    const run = await start()
    const gone = { id: 'gone', collection: 'file-requirements' }
    await run.queue.upload(run.take('Orphan', { onSuccessLocals: gone }).key)
    await eventually(() => expect(run.latestNote('Orphan')?.mayGo).toBeDefined())
    const mayGo = run.latestNote('Orphan')?.mayGo
    confirm.mockResolvedValueOnce(false)
    expect([await mayGo?.(), run.queue.size()]).toEqual([false, 1])
    confirm.mockResolvedValueOnce(true)
    expect([await mayGo?.(), run.queue.size()]).toEqual([true, 0])
  })

  it('files chosen together are added in their order, and one that fails holds up nobody', async () => {
    const run = await start()
    app.server.addFault({ path: '/storage', delay: 300 })
    const gone = { id: 'gone', collection: 'file-requirements' }
    const taken = [
      run.take('North', { chosenAt: 1 }),
      run.take('East', { chosenAt: 1, onSuccessLocals: gone }),
      run.take('South', { chosenAt: 1 }),
      run.take('West', { chosenAt: 1 }),
    ]
    await Promise.all(taken.map(({ key }) => run.queue.upload(key)))
    await eventually(() => expect(run.queue.getAll()).toMatchObject([{ filename: 'East' }]))
    const orders = taken.map(({ slot }) => app.server.read(`file-fulfillments/${slot}/ord`))
    const [north, east, south, west] = orders as number[]
    expect([east, south, west]).toEqual([null, Number(north) + 1, Number(north) + 2])
    giveUpAll(run)
  })

  it('a file is added again when its command has vanished undone', async () => {
    const run = await start()
    app.server.addFault({ path: ADD_FILE, isCut: true })
    const { key, slot } = run.take('Bolt')
    await run.queue.upload(key)
    await eventually(() => expect(app.server.read('_root-api-queue/tasks')).not.toBeNull())
    app.server.write({ '_root-api-queue/tasks': null })
    await isEmpty(run)
    expect([countSends(slot), await readSlot(slot)]).toEqual([1, 'content of Bolt'])
  })

  it('asks before the page goes with what waits', async () => {
    const run = await start()
    const leave = () => {
      const event = new Event('beforeunload', { cancelable: true }) as BeforeUnloadEvent
      window.dispatchEvent(event)
      return event.defaultPrevented
    }
    expect(leave()).toBe(false)
    const { key } = run.take('Anchor')
    expect(leave()).toBe(true)
    run.queue.removeFile(key)
    expect(leave()).toBe(false)
    const { key: theirs } = run.take('Of a colleague', { user: 'colleague' })
    expect([run.queue.size(), leave()]).toEqual([0, true])
    run.queue.removeFile(theirs)
  })
})

describe('on a phone', () => {
  beforeEach(() => {
    target.isPhone = true
  })

  it('a stored file is put into its place after a restart, and is not sent again', async () => {
    const run = await start()
    app.server.addFault({ path: ADD_FILE, isCut: true })
    const { key, slot, fileUri = '' } = run.take('Mast')
    await run.queue.upload(key)
    await eventually(() =>
      expect(run.device.read('fileDataCacheService_FILES')[key]).toMatchObject({
        uploadStatus: UPLOADED,
        fileId: expect.any(String),
      }),
    )
    expect(await readSlot(slot)).toBeNull()

    const next = await restart(run)
    await isEmpty(next)
    expect([countSends(slot), await readSlot(slot)]).toEqual([1, 'content of Mast'])
    await eventually(() => expect(phone.files.has(fileUri)).toBe(false))
    expect(next.latestNote('Mast')?.name).toBe('Uploaded Mast')
  })

  it('an upload that waits is sent once, however often it is tried again', async () => {
    const run = await start()
    const { queue } = run
    app.server.addFault({ path: '/storage', times: 4, delay: 300 })
    for (const name of ['a', 'b', 'c', 'd']) queue.upload(run.take(name).key)
    const { key, slot } = run.take('Photo')
    expect(await queue.upload(key)).toBeNull()
    queue.tryUploads?.()
    queue.tryUploads?.()
    await isEmpty(run)
    expect([countSends(slot), await readSlot(slot)]).toEqual([1, 'content of Photo'])
  })

  it('a failed upload waits to be tried again, after a restart too', async () => {
    const run = await start()
    app.server.addFault({ path: '/storage', isCut: true })
    const { key, slot } = run.take('Cable')
    await expect(run.queue.upload(key)).rejects.toBeDefined()
    const { noteId, uploadStatus } = run.queue.getFileData(key) ?? {}
    expect([noteId, uploadStatus]).toEqual([undefined, PENDING])
    expect(run.queue.getByKey(requirement).meta.hasPending).toBe(true)

    phone.navigator.connection.type = '2g'
    run.latestNote('Cable')?.retry?.()
    await eventually(() => expect(run.latestNote('Cable')?.retry).toBeDefined())

    const next = await restart(run)
    await next.queue.tryUploads?.()
    expect(next.queue.getTotalByKey(requirement)).toBe(1)
    phone.navigator.connection.type = 'wifi'
    await next.queue.tryUploads?.()
    await isEmpty(next)
    expect(await readSlot(slot)).toBe('content of Cable')
  })

  it.each([408, 429, 503])(
    'a stored photo finds its place by itself after a %i',
    async (status) => {
      const run = await start()
      app.server.addFault({ path: ADD_FILE, status, times: 3 })
      const { key, slot } = run.take('Early')
      await run.queue.upload(key)
      await isEmpty(run)
      expect([countSends(slot), await readSlot(slot)]).toEqual([1, 'content of Early'])
    },
  )

  it.each([
    [401, 'failure.permission.message'],
    [403, 'failure.permission.message'],
    [409, 'failure.approved.message'],
  ])(
    'a photo refused with a %i stays with its reason until it is tried again',
    async (status, why) => {
      const run = await start()
      app.server.addFault({ path: ADD_FILE, status })
      const { key, slot, fileUri = '' } = run.take('Kept')
      await run.queue.upload(key)
      await eventually(() => expect(run.latestNote('Kept')).toMatchObject({ message: why }))
      expect(run.latestNote('Kept')?.retry).toBeDefined()

      const next = await restart(run)
      next.online$.next(false)
      next.online$.next(true)
      expect(next.queue.getFileData(key)).toMatchObject({ uploadStatus: PENDING, refusal: why })
      expect(next.queue.getByKey(requirement).meta).toEqual({
        hasInProgress: false,
        hasPending: true,
      })
      expect(phone.files.has(fileUri)).toBe(true)
      await next.queue.tryUploads?.()
      await isEmpty(next)
      expect([countSends(slot), await readSlot(slot)]).toEqual([1, 'content of Kept'])
    },
  )

  it('says of no photo that it waits on a phone that has no room for it', async () => {
    const run = await start()
    const reasonOf = (key: number) => getWaitingReason(run.queue.getFileData(key) ?? {})
    run.device.isFull = true
    const unlisted = run.take('Last')
    await eventually(() => expect(reasonOf(unlisted.key)).toBe('unsent.unstored.label'))
    expect(currentOf(unstoredReason$)).toBe('failure.device.full.message')
    run.device.isFull = false
    run.queue.removeFile(unlisted.key)
    await eventually(() => expect(currentOf(unstoredReason$)).toBeUndefined())

    // The phone may delete it there at any time.
    const [address, copy] = ['file:///cache/shot.jpg', `${FAKE_ROOT}late/shot.jpg`]
    for (const place of [address, copy]) phone.files.set(place, shoot('Shot'))
    const { key } = run.take('Shot', { fileUri: address })
    expect(reasonOf(key)).toBe('unsent.unstored.label')
    run.online$.next(false)
    await run.queue.tryUploads?.()
    expect(run.queue.getFileData(key)?.fileUri).toBe(address)
    keepPicture.mockResolvedValueOnce({ uri: copy, file: shoot('Shot') })
    await run.queue.tryUploads?.()
    expect(run.queue.getFileData(key)?.fileUri).toBe(copy)
    expect(reasonOf(key)).toBe('unsent.waiting.label')
    await eventually(() => expect(phone.files.has(address)).toBe(false))
    giveUpAll(run)
  })

  it('a photo waits for the memory card on which it lies', async () => {
    const folders: { externalDataDirectory: string | null } = phone.cordova.file
    folders.externalDataDirectory = 'file:///card/'
    const run = await start()
    const { key, slot } = run.take('On card', { fileUri: 'file:///card/on.jpg' })

    folders.externalDataDirectory = null
    const without = await restart(run)
    const other = without.take('In phone')
    without.online$.next(false)
    await without.queue.tryUploads?.()
    const refusal = 'files.uploads.unreadable.message'
    expect(without.queue.getFileData(key)).toMatchObject({ uploadStatus: PENDING, refusal })
    await eventually(() => expect(without.latestNote('On card')?.message).toBe(refusal))

    folders.externalDataDirectory = 'file:///card/'
    phone.files.set('file:///card/on.jpg', shoot('On card'))
    const next = await restart(without)
    await next.queue.tryUploads?.()
    await isEmpty(next)
    folders.externalDataDirectory = null
    expect(await readSlot(slot)).toBe('content of On card')
    expect(await readSlot(other.slot)).toBe('content of In phone')
  })

  it.each([
    ['photo', 'Camera', (address: string) => address],
    ['video', 'Capture', (fullPath: string) => [{ fullPath }]],
  ])('takes a %s for which the phone had ended the app', async (_kind, plugin, describe) => {
    const run = await start()
    const { slot, data } = prepare('Late')
    run.queue.awaitShot?.(data, () => new Promise(() => {}))
    const next = await restart(run)
    phone.files.set(`${FAKE_ROOT}late.jpg`, shoot('Late'))
    const pendingResult = {
      pluginServiceName: plugin,
      pluginStatus: 'OK',
      result: describe(`${FAKE_ROOT}late.jpg`),
    }
    const resume = Object.assign(new Event('resume'), { pendingResult })
    document.dispatchEvent(resume)
    await eventually(async () => expect(await readSlot(slot)).toBe('content of Late'))
    await isEmpty(next)
  })

  it.each([
    ['where the camera has put it', 'file:///cache/shot.jpg', false],
    ['in the place of the app', `${FAKE_ROOT}o/1.jpg`, false],
    ['in the queue', `${FAKE_ROOT}o/1.jpg`, true],
  ])('sends once what the phone was storing when it ended the app: %s', async (_, at, isAdded) => {
    const run = await start()
    const { slot, data } = prepare('Late')
    const isNoted = vi.fn()
    run.queue.awaitShot?.(data, async (tellPlace) => {
      for (const place of ['file:///cache/shot.jpg', `${FAKE_ROOT}o/1.jpg`]) await tellPlace(place)
      if (isAdded) run.queue.addFile(shoot('Late'), { ...data, fileUri: at })
      isNoted()
      return new Promise(() => {})
    })
    await eventually(() => expect(isNoted).toHaveBeenCalled())
    phone.files.set(at, shoot('Late'))
    const next = await restart(run)
    await next.queue.tryUploads?.()
    await eventually(async () => expect(await readSlot(slot)).toBe('content of Late'))
    await isEmpty(next)
    expect(countSends(slot)).toBe(1)
  })

  it('says that a photo waits for its place, as long as the app looks for it', async () => {
    const run = await start()
    const photos = ['Found', 'Ended'].map((name) => run.take(name, { isLocating: true }))
    const tell = ({ queue }: typeof run) =>
      photos.map(({ key }) => getWaitingReason(queue.getFileData(key) ?? {}))
    run.queue.addMetadata(photos[0]?.key ?? 0, {})
    const [waiting, locating] = ['unsent.waiting.label', 'files.uploads.locating.label']
    expect(tell(run)).toEqual([waiting, locating])
    expect(tell(await restart(run))).toEqual([waiting, waiting])
  })

  describe('before work is handed in', () => {
    const handIn = ({ queue }: Awaited<ReturnType<typeof start>>, work = requirement) =>
      sendFilesOf(work, queue, () => true)

    it('its photos are sent, also where that fails at first, and no others', async () => {
      const run = await start()
      const { key, slot } = run.take('Weld')
      const other = run.take('Elsewhere', { path: `other/place/${pushId()}` })
      const next = await restart(run)
      app.server.addFault({ path: '/storage', isCut: true, times: 2 })
      expect(await handIn(next)).toBe(true)
      expect(next.queue.getFileData(key)).toBeUndefined()
      expect(await readSlot(slot)).toBe('content of Weld')
      // Nobody had to try it again.
      expect(next.latestNote('Weld')?.name).toBe('Uploaded Weld')
      expect(next.queue.getAll()).toMatchObject([{ key: other.key, uploadStatus: PENDING }])
      expect(await handIn(next)).toBe(false)
      giveUpAll(next)
    })

    it('it waits with them for a line on which they can be sent', async () => {
      const run = await start()
      run.take('Bolt')
      phone.navigator.connection.type = '2g'
      await expect(handIn(run)).rejects.toSatisfy(hasNoAnswer)
      expect(run.queue.getAll()).toMatchObject([{ uploadStatus: PENDING }])
      giveUpAll(run)
    })

    it('a refused photo keeps its requirement open, and not the whole task', async () => {
      const run = await start()
      app.server.addFault({ path: ADD_FILE, status: 403, times: 2 })
      run.take('Blurred')
      await expect(handIn(run)).rejects.toEqual({ code: 'files.uploads.one.refused.message' })
      const [, , task] = folder.split('/')
      expect(await handIn(run, task)).toBe(true)
      // A line that is too slow for photos can't help it.
      phone.navigator.connection.type = '2g'
      await handIn(run, task)
      await expect(handIn(run)).rejects.toEqual({ code: 'files.uploads.one.refused.message' })
      expect(run.queue.size()).toBe(1)
      giveUpAll(run)
    })

    it('a photo that the phone has lost says so, and does not hold it back until a restart', async () => {
      const run = await start()
      const { key, fileUri = '' } = run.take('Lost')
      phone.files.delete(fileUri)
      await expect(handIn(run)).rejects.toEqual({ code: 'files.uploads.one.refused.message' })
      expect(run.queue.getFileData(key)?.refusal).toBe('files.uploads.unreadable.message')
      giveUpAll(run)
    })

    it('its member may choose otherwise while they are on their way', async () => {
      const run = await start()
      app.server.addFault({ path: '/storage', delay: 2000 })
      run.take('Slow')
      await sendFilesOf(requirement, run.queue, () => false)
      expect(run.queue.size()).toBe(1)
      await isEmpty(run)
    })
  })

  it('never runs a text from the device that it does not know', async () => {
    const run = await start()
    const { key } = run.take('Trap', { onSuccess: 'constructor.constructor("alert(1)")()' })
    await run.queue.upload(key)
    await eventually(() => expect(app.reports.at(-1)?.[1]).toContain('onUploadComplete failed'))
    expect(run.queue.getFileData(key)?.refusal).toBeDefined()
  })

  it('deletes what a logout has left of its copies', async () => {
    const run = await start()
    const { fileUri = '' } = run.take('Private')
    await eventually(() => expect(run.device.read('upload-copies')).toHaveLength(1))
    for (const key of [...run.device.indexed.keys()])
      if (key !== 'upload-copies') {
        run.device.indexed.delete(key)
        run.device.local.delete(key)
      }
    await restart(run)
    await eventually(() => expect(phone.files.has(fileUri)).toBe(false))
  })
})
