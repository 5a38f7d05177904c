import { expect, it } from 'vitest'
import { openOverlay } from './overlay-order'

const press = (type: 'keydown' | 'backbutton') =>
  document.dispatchEvent(new KeyboardEvent(type, { key: 'Escape', cancelable: true }))

it('asks the newest overlay alone to go, whichever layer it belongs to', () => {
  const asked: string[] = []
  const open = (name: string) =>
    openOverlay({ onDismiss: (cause) => asked.push(`${name}: ${cause}`) })
  const [dialog, picker] = [open('dialog'), open('picker')]
  expect([picker.zIndex > dialog.zIndex, dialog.isOnTop(), picker.isOnTop()]).toEqual([
    true,
    false,
    true,
  ])
  press('keydown')
  picker.close()
  picker.close()
  press('backbutton')
  dialog.close()
  const isFree = press('keydown')
  expect([asked, isFree]).toEqual([['picker: escape', 'dialog: back-button'], true])
})
