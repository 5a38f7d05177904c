/*
 * Runs the dialog's controller with a `save` of the test's own in place of the one that the form
 * provides. A success reaches the store, the message and the modal; a rejected or empty result
 * must reach none of them, so that the dialog stays open with its content.
 */
import { expect, it, vi } from 'vitest'
import { assignAssetToModel } from '~/app/model/actions'
import { AssetsCreateController } from './create-dialog'

const open = (save: () => Promise<unknown>) => {
  const dispatch = vi.fn()
  const $toast = { showMessage: vi.fn() }
  const $modal = { hide: vi.fn(), cancel: vi.fn() }
  const dialog = new AssetsCreateController({ dispatch } as never, $toast as never, $modal as never)
  // Does what the form does once it is drawn: it adds to the object, which the dialog itself never
  // replaces.
  Object.assign(dialog.assetEditor, { save })
  return { dialog, dispatch, $toast, $modal }
}

it('makes a new asset the current one, once', async () => {
  const asset = { $id: 'a1' }
  const { dialog, dispatch, $toast, $modal } = open(async () => asset)
  // The second call comes while the first is still under way, and must not dispatch or close
  // again.
  await Promise.all([dialog.save(), dialog.save()])
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(assignAssetToModel(asset as never))
  expect($toast.showMessage).toHaveBeenCalledWith('New Asset Saved!', null, 'info')
  expect($modal.hide).toHaveBeenCalledExactlyOnceWith(asset)
})

it.each([
  ['the form is refused', () => Promise.reject('New assets must have a name or ID!')],
  ['the server has created nothing', async () => null],
])('stays open when %s', async (_what, save) => {
  const { dialog, dispatch, $toast, $modal } = open(save)
  await expect(dialog.save()).rejects.toBeTruthy()
  expect([dispatch, $toast.showMessage, $modal.hide].map(({ mock }) => mock.calls.length)).toEqual([
    0, 0, 0,
  ])
})
