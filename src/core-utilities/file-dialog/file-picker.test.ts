import { expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { CameraForbidden } from '~/platform/phone-bridge'
import { buildFilePickerFactory } from './file-picker'

const { get, scope } = startLegacy([])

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
  const showI18nMessage = vi.fn()
  const onSuccess = vi.fn()
  const buildPicker = get('$injector').invoke(buildFilePickerFactory, null, {
    $contextMenu: {},
    $toast: { showI18nMessage },
    DeviceServices: { supportsCamera: () => true, capturePhoto: async () => outcome },
    FileDialog: class {},
  })
  buildPicker(scope, { onSuccess }).openCamera()
  await vi.waitFor(() => {
    scope.$digest()
    expect(onSuccess).toHaveBeenCalledExactlyOnceWith(outcome, true)
  })
  expect(showI18nMessage.mock.calls.map(([{ messageId }]) => messageId)).toEqual(told)
})
