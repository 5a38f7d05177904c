/*
 * Checks the stack of overlays through real key events: who is asked to go, and what a held key
 * still does when an overlay comes or goes. The stack is shared by the module, so each test closes
 * what it has opened.
 */
import { expect, it } from 'vitest'
import { openOverlay } from './overlay-order'

/**
 * Returns false when an overlay has taken the event, true when nobody prevented it.
 */
const press = (type: 'keydown' | 'backbutton') =>
  document.dispatchEvent(new KeyboardEvent(type, { key: 'Escape', cancelable: true }))

it('asks the newest overlay alone to go, whichever layer it belongs to', () => {
  const asked: string[] = []
  const open = (name: string) =>
    openOverlay({ onDismiss: (cause) => asked.push(`${name}: ${cause}`) })
  // On an empty stack these get 1010 and 1020.
  const [dialog, picker] = [open('dialog'), open('picker')]
  expect([picker.zIndex > dialog.zIndex, dialog.isOnTop(), picker.isOnTop()]).toEqual([
    true,
    false,
    true,
  ])
  press('keydown')
  picker.close()
  // A second close must change nothing: the dialog below has to stay open for the next key.
  picker.close()
  press('backbutton')
  dialog.close()
  const isFree = press('keydown')
  expect([asked, isFree]).toEqual([['picker: escape', 'dialog: back-button'], true])
})

it('lets a key that is held since before an overlay came press nothing in it', () => {
  const pressed: string[] = []
  const note = ({ key }: KeyboardEvent) => pressed.push(key)
  document.body.addEventListener('keydown', note)
  const hold = (key: string, repeat = true) =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, repeat, bubbles: true }))
  const question = openOverlay()
  // The repeats of Enter and space are swallowed, while "a" gets through. A fresh Enter then ends
  // the blocking for its own repeats too.
  for (const key of ['Enter', 'a', ' ']) hold(key)
  hold('Enter', false)
  hold('Enter')
  expect(pressed).toEqual(['a', 'Enter', 'Enter'])
  question.close()
  // Closing blocks held keys again until a key is let go, so just the Enter after `keyup` arrives,
  // as the fourth.
  hold('Enter')
  document.dispatchEvent(new KeyboardEvent('keyup'))
  hold('Enter')
  expect(pressed).toHaveLength(4)
  document.body.removeEventListener('keydown', note)
})
