/*
 * Opens a menu and a question of the real UI kit and closes both together, to see that the page is
 * unlocked afterwards.
 */
import { afterEach, expect, it } from 'vitest'
import { startKit, until } from '~/core-components/test-legacy'
import { showKitOverlay } from './kit-overlay'

startKit()
afterEach(() => document.body.replaceChildren())

it('gives the page back to screen readers when two overlays leave at once', async () => {
  // `unlockPage` looks for this tag when it takes `aria-hidden` away.
  const page = document.createElement('ion-router-outlet')
  document.body.append(page)
  const menu = showKitOverlay('ion-action-sheet', { buttons: ['Delete'] })
  const question = showKitOverlay('ion-alert', { header: 'Delete?', buttons: ['Yes'] })
  await Promise.all([menu.opened, question.opened])
  expect(page.getAttribute('aria-hidden')).toBe('true')
  // Whichever goes first still finds the other in the document and leaves the page locked; the
  // last one unlocks it.
  await Promise.all([menu.close(), question.close()])
  await until(() => expect(document.querySelector('ion-alert, ion-action-sheet')).toBeNull())
  expect(page.hasAttribute('aria-hidden')).toBe(false)
  expect(document.body.className).toBe('')
})
