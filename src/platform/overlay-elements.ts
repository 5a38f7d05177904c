/*
 * Registers three overlay elements of the UI kit as soon as it is loaded, and builds one of them
 * by name. The element is returned outside the document, with its properties set, so that the
 * caller can add to it before showing it.
 */
import { IonicSafeString } from '@ionic/core/components'
import { defineCustomElement as defineActionSheet } from '@ionic/core/components/ion-action-sheet.js'
import { defineCustomElement as defineAlert } from '@ionic/core/components/ion-alert.js'
import { defineCustomElement as definePopover } from '@ionic/core/components/ion-popover.js'
import DOMPurify from 'dompurify'

for (const define of [defineAlert, defineActionSheet, definePopover]) define()

export type OverlayElements = Pick<
  HTMLElementTagNameMap,
  'ion-alert' | 'ion-action-sheet' | 'ion-popover'
>

/** Markup without anything that runs, in the form that the kit shows as markup. */
const clean = (markup: string) => new IonicSafeString(DOMPurify.sanitize(markup))

export function buildOverlay<Name extends keyof OverlayElements>(
  name: Name,
  properties: Partial<OverlayElements[Name]>,
): OverlayElements[Name] {
  const { message } = properties as Partial<HTMLIonAlertElement>
  const element = document.createElement(name) as OverlayElements[Name]
  // The sanitized message comes last to replace the text from `properties`. Where `message` is no
  // string, `false` stands here, which `Object.assign` skips.
  return Object.assign(
    element,
    properties,
    typeof message === 'string' && { message: clean(message) },
  )
}
