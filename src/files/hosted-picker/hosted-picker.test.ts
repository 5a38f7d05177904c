/*
 * Runs the FileStack service against a fake SDK, gateway and notification service, so that
 * picking, storing and reporting can be followed without a network. The SDK fakes call back at
 * once, and the gateway derives each file's id and name from its handle, so "h1" comes back as
 * "file-h1". Both tests share the mocks and the state. The second one queues one-time answers for
 * the picker and ends by emptying the state's model, so it has to stay last.
 */
import angular from 'angular'
import { expect, it, vi } from 'vitest'
import { stateWith } from '~/app/model/test-state'
import { REMOVAL } from '~/app/notifications/note'
import { startLegacy } from '~/core-components/test-legacy'
import { ADD_FILE_TO_REQUIREMENT } from '~/files/uploads/pending-upload'
import type { Services } from '~/platform/services'
import { hostedPickerModule } from '.'
import type { FileStackProvider } from './file-stack'
import type { PickedItem, PickerSdk } from './picker-sdk'

const ITEMS: PickedItem[] = [
  { url: 'https://picker.example.com/h1', filename: 'plan.pdf', mimetype: 'application/pdf' },
  { url: 'https://picker.example.com/h2', filename: 'notes', mimetype: 'text/plain' },
]
const access = { policy: 'p&q', signature: 's' }

const sdk = {
  setKey: vi.fn(),
  pick: vi.fn<PickerSdk['pick']>((_options, succeed) => succeed(ITEMS)),
  store: vi.fn<PickerSdk['store']>((_url, _options, succeed, _fail, report) => {
    report(50)
    succeed({})
  }),
}
const gateway = {
  requestFilestackPick: vi.fn(async () => access),
  requestFilestackStore: vi.fn(async ({ handle }: { handle: string }) => ({
    ...access,
    firebaseId: `file-${handle}`,
    path: 'stored',
    name: handle,
  })),
  reportFilestackStoreSuccess: vi.fn(async () => null),
  reportUploadSuccess: vi.fn(async () => ({})),
}
const state = stateWith({ organization: { $id: 'o1' } })
const notes = { REMOVAL, addNotification: vi.fn() }
/**
 * The queue turns down each task, yet the first test still expects both ids and both success
 * reports.
 */
const addTask = vi.fn(async () => {
  throw new Error('refused')
})
/**
 * Angular runs the config blocks of a required module first, so the fake is set after the module's
 * own key and container, and before the service is made.
 */
const configure = (provider: FileStackProvider) => provider.sdk(sdk)
configure.$inject = ['FileStackProvider']
angular.module('test.picker', [hostedPickerModule]).config(configure)

const { get } = startLegacy(['test.picker'], {
  $ngRedux: { getState: () => state },
  awsS3RequestService: gateway,
  NotificationService: notes,
  FirebaseQueueService: { addTask, call: addTask },
} as unknown as Partial<Services>)

it('brings what was picked into the storage, each file to the place that the gateway names', async () => {
  const upload = {
    path: 'o1/r1',
    filename: 'Roof',
    onSuccess: ADD_FILE_TO_REQUIREMENT,
    onSuccessLocals: { id: 'r1', collection: 'file-requirements' },
  }
  expect(await get('FileStack').pickFiles(upload)).toEqual(['file-h1', 'file-h2'])
  // The given name takes the extension of the picked file: "plan.pdf" makes "Roof.pdf", while
  // "notes" has none and leaves "Roof." with its dot.
  expect(gateway.requestFilestackStore.mock.calls.map(([request]) => request)).toMatchObject([
    { org: 'o1', handle: 'h1', filename: 'Roof.pdf', path: 'o1/r1', attachable: null },
    { handle: 'h2', filename: 'Roof.' },
  ])
  const [url, options] = sdk.store.mock.calls[0] ?? []
  // Unencoded, the "&" within the policy would end that parameter early, so "p&q" has to arrive as
  // "p%26q".
  expect(url).toBe('https://picker.example.com/h1?policy=p%26q&signature=s')
  expect(options).toMatchObject({ location: 'S3', path: 'stored/h1', filename: 'plan.pdf' })
  expect(gateway.reportUploadSuccess).toHaveBeenLastCalledWith({ fileId: 'file-h2' })
  expect(notes.addNotification).toHaveBeenCalledTimes(2)
})

it('gives nothing when the picker is closed, and tells of everything else', async () => {
  const { pickFile } = get('FileStack')
  const pick = () => pickFile.call(get('FileStack'), {})
  sdk.pick.mockImplementationOnce((_options, _succeed, fail) => fail({ code: 101 }))
  expect(await pick()).toBeNull()
  expect(sdk.pick.mock.lastCall?.[0]).toMatchObject({ multiple: false, policy: 'p&q' })
  sdk.pick.mockImplementationOnce((_options, _succeed, fail) => fail({ code: 5 }))
  await expect(pick()).rejects.toEqual({ code: 5 })
  // The store's getState hands out this same object, so the next pick finds no organization.
  state.model = {} as typeof state.model
  await expect(pick()).rejects.toThrow('No organization selected')
})
