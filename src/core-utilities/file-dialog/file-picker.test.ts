import { expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { CameraForbidden } from '~/platform/phone-bridge'
import { buildFilePickerFactory } from './file-picker'

const { get, scope } = startLegacy([])

/**
 * Each call builds a factory of its own, and with it a fresh lock, so a camera left open in one
 * test can't hold up another.
 */
const startPicking = (capturePhoto: (...place: never[]) => Promise<unknown>) => {
  const showI18nMessage = vi.fn()
  const buildPicker = get('$injector').invoke(buildFilePickerFactory, null, {
    $contextMenu: {},
    $toast: { showI18nMessage },
    DeviceServices: { supportsCamera: () => true, capturePhoto },
    FileDialog: class {},
  })
  return { buildPicker, showI18nMessage }
}

// The last column lists the messages shown. A plain text has neither an error nor a code, so
// leaving the camera stays silent, yet every outcome reaches onSuccess.
it.each([
  ['a photo', { file: new File([], 'roof.jpg') }, []],
  ['a member who leaves the camera', 'No Image Selected', []],
  [
    'a folder that cannot be made',
    { fileError: 'NO_MODIFICATION_ALLOWED_ERR' },
    ['files.request.error.message'],
  ],
  ['a device that is full', { code: 10 }, ['failure.device.full.message']],
  ['a forbidden camera', new CameraForbidden(), ['files.mobile.camera.forbidden.message']],
])('tells of a lost photo: %s', async (_case, outcome, told) => {
  const onSuccess = vi.fn()
  const { buildPicker, showI18nMessage } = startPicking(async () => outcome)
  buildPicker(scope, { onSuccess }).openCamera()
  await vi.waitFor(() => {
    scope.$digest()
    expect(onSuccess).toHaveBeenCalledExactlyOnceWith(outcome, true)
  })
  expect(showI18nMessage.mock.calls.map(([{ messageId }]) => messageId)).toEqual(told)
})

it('opens one camera for several taps, and the next one once that has closed', async () => {
  vi.useFakeTimers()
  const shots: { close(): void; store(name: string): void }[] = []
  const { buildPicker } = startPicking(
    (_path: string, _name: string, tellPlace: (address: string) => void) =>
      new Promise((resolve) =>
        shots.push({ close: () => tellPlace('file:///cache/shot.jpg'), store: resolve }),
      ),
  )
  const stored: unknown[] = []
  // Each tap comes with a picker of its own.
  const tap = () => buildPicker(scope, { onSuccess: (shot) => stored.push(shot) }).openCamera()
  // Two pickers share one promise, since the lock belongs to the factory.
  expect(tap()).toBe(tap())
  expect(shots).toHaveLength(1)

  // Telling the place frees the lock although the first photo is not stored yet.
  shots[0]?.close()
  tap()
  expect(shots).toHaveLength(2)
  // The first call ends late, while the second camera is open. It must not free the second one's
  // lock, so the tap below opens nothing.
  shots[0]?.store('first')
  await vi.advanceTimersByTimeAsync(0)
  scope.$digest()
  tap()
  expect([stored, shots.length]).toEqual([['first'], 2])

  // Nobody hears of a camera any more that the phone has forgotten.
  await vi.advanceTimersByTimeAsync(10_000)
  tap()
  expect(shots).toHaveLength(3)
  vi.useRealTimers()
})
