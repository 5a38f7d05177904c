/*
 * Opens an Ionic alert, action sheet or popover at the press of a button, and draws a spinner
 * beside the buttons. The popups are created by hand and appended to the body, outside the tree
 * that React renders, so React neither updates nor removes them. Each press makes a new element.
 */
import { createElement } from 'react'
import { defineElements } from '~/platform/ui-kit'
import type { Section } from '../section'

// Runs at import, so that the tag names are known as custom elements before one is created and
// `present()` is called on it.
defineElements.alert()
defineElements.actionSheet()
defineElements.popover()
defineElements.spinner()

/**
 * The options are set as properties, because attributes could not carry arrays such as `buttons`.
 * The element has to be in the document before it is presented. The type argument is the caller's
 * word: nothing checks that it fits `name`.
 */
function show<Element extends { present(): Promise<void> }>(name: string, options: object) {
  const element = document.createElement(name) as unknown as Element & HTMLElement
  Object.assign(element, options)
  document.body.append(element)
  return element.present()
}

/**
 * The buttons here and in the options menu have no handlers, so pressing one only closes the
 * popup.
 */
const askToDelete = () =>
  show<HTMLIonAlertElement>('ion-alert', {
    header: 'Delete “Harbour bridge”?',
    message: 'Its 12 tasks and their files are deleted with it. This cannot be undone.',
    buttons: [
      { text: 'Cancel', cssClass: 'button-default' },
      { text: 'OK', cssClass: 'button-positive' },
    ],
  })

const showMenu = () =>
  show<HTMLIonActionSheetElement>('ion-action-sheet', {
    header: 'Options: Harbour bridge',
    buttons: [
      { text: 'Edit' },
      { text: 'Export' },
      { text: 'Delete', role: 'destructive' },
      { text: 'Cancel', role: 'cancel' },
    ],
  })

/**
 * Ionic places a popover by the event it is given, so this one opens at the button that was
 * clicked. The list is put inside before the popover is presented.
 */
function choose(event: Event) {
  const list = document.createElement('div')
  list.className = 'list'
  list.innerHTML = `
    <button class="item popover-select-null">No milestone</button>
    <button class="item item-icon-right">Phase 1<i class="icon ion-checkmark options-check"></i></button>
    <button class="item item-icon-right">Phase 2</button>`
  const popover = document.createElement('ion-popover')
  popover.append(list)
  popover.event = event
  document.body.append(popover)
  return popover.present()
}

export const section: Section = {
  name: 'Popups and menus',
  group: 'Page templates',
  // The choice button hands over `nativeEvent`, as React's own event is a wrapper around the DOM
  // event that `choose` takes.
  render: () => (
    <div className="Showcase__row">
      <button type="button" className="button" onClick={askToDelete}>
        Question
      </button>
      <button type="button" className="button" onClick={showMenu}>
        Options menu
      </button>
      <button type="button" className="button" onClick={({ nativeEvent }) => choose(nativeEvent)}>
        Choice
      </button>
      {createElement('ion-spinner', { name: 'crescent' })}
    </div>
  ),
}
