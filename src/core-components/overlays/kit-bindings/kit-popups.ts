/*
 * Draws popups as `ion-alert` elements. `confirm`, `alert` and `prompt` only add buttons or a
 * field and leave the rest to `show`. A button, Enter in a field and a dismissal all lead to
 * `tap`, which runs the button's `onTap` and closes the popup with its result. The set of open
 * questions is shared between calls, and an entry stays until its promise settles.
 */
import type { PopupButton, PopupOperations } from '~/core-components/overlays/popup/popup-options'
import { showKitOverlay } from '~/platform/kit-overlay'
import { onPageLeave } from '~/platform/pages/page-leave'
import { injectable } from '~/platform/services'
import { tellUnopened } from './tell-unopened'

/**
 * Popups close by their buttons only, or as cancelled when their page or their reason leaves. Escape and the
 * back button tap the first button, which is the one that changes nothing.
 */
export const kitPopups = injectable(
  ['$q', '$rootScope', '$translate', '$toast', '$transitions'],
  ($q, $rootScope, $translate, $toast, $transitions): PopupOperations => {
    const questions = new Set<string>()

    const show: PopupOperations['show'] = ({
      template = '',
      cssClass,
      title,
      subTitle,
      scope,
      inputs = [],
      buttons = [],
      needsNoAnswer,
    }) => {
      // As JSON the parts stay apart: title "a" with body "b" gives `["a",null,"b"]`, with
      // subtitle "b" `["a","b",""]`. Buttons do not count, so questions that differ only in those
      // are the same.
      const question = JSON.stringify([title, subTitle, template])
      // Impatient taps ask once; only the first of them gets the answer.
      if (questions.has(question)) return $q.resolve(undefined)
      questions.add(question)
      const outcome = $q.defer<never>()
      const close = (result?: unknown) => {
        popup.close()
        outcome.resolve(result as never)
      }
      const tap = (button: PopupButton) => {
        // Must be cancelable, or `preventDefault` in an `onTap` would have no effect and the popup
        // would close.
        const event = new Event('tap', { cancelable: true })
        const result = button.onTap?.(event)
        if (!event.defaultPrevented) close(result)
      }
      const drawButtons = () =>
        buttons.map((button) => ({
          text: button.text,
          cssClass: button.type,
          handler() {
            $rootScope.$apply(() => tap(button))
            // Keeps the kit from closing the alert by itself; whether it closes is decided in
            // `tap`.
            return false
          },
        }))
      /** In a field, Enter taps the last button, as it sends a form. */
      const onKeyDown = ({ key }: KeyboardEvent) => {
        const last = buttons.at(-1)
        if (key === 'Enter' && last) $rootScope.$apply(() => tap(last))
      }
      const popup = showKitOverlay(
        'ion-alert',
        {
          header: title,
          subHeader: subTitle,
          message: template,
          cssClass,
          inputs: inputs.map((input) => ({
            ...input,
            attributes: { ...input.attributes, onKeyDown },
          })),
          buttons: drawButtons(),
        },
        { onDismiss: () => $rootScope.$apply(() => buttons[0] && tap(buttons[0])) },
      )
      popup.opened.catch(outcome.reject)
      tellUnopened($toast, popup)
      // A button may change its label while the popup is open.
      scope?.$watch(
        () => buttons.map(({ text }) => text).join(),
        () => {
          // Buttons are drawn anew from the same objects, so their handlers still reach the same
          // `onTap`.
          popup.update({ buttons: drawButtons() })
        },
      )
      const stopWatchingPage = onPageLeave($transitions, close)
      // Drops the promise's value, so the popup resolves with undefined. If the promise is
      // rejected, the popup stays.
      needsNoAnswer?.then(() => close())
      // Runs after a failed opening too; otherwise the question could not be asked again.
      return outcome.promise.finally(() => {
        stopWatchingPage()
        questions.delete(question)
      })
    }

    const cancel = () => ({ text: $translate.text('default.cancel.label'), type: 'button-default' })
    const okay = () => ({ text: $translate.text('default.okay.label'), type: 'button-positive' })

    return {
      show,
      confirm: (options) =>
        show({
          ...options,
          buttons: [
            { ...cancel(), onTap: () => false },
            { ...okay(), onTap: () => true },
          ],
        }),
      alert: (options) => show({ ...options, buttons: [okay()] }),
      prompt(options) {
        // Confirming an untouched field gives an empty string, whereas Cancel, having no `onTap`,
        // gives undefined.
        let answer = ''
        const onInput = ({ target }: InputEvent) => {
          answer = (target as HTMLInputElement).value
        }
        return show({
          ...options,
          inputs: [{ attributes: { onInput } }],
          buttons: [cancel(), { ...okay(), onTap: () => answer }],
        })
      },
    }
  },
)
