import type angular from 'angular'
import { clsx } from 'clsx'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'
import { CountdownConfirmController } from './countdown'
import { wrapBody } from './popup-body'
import {
  LOSS,
  type PopupButton,
  type PopupOperations,
  type PopupOptions,
  type PopupText,
} from './popup-options'

interface CountdownConfirmConfig extends PopupText {
  /** Seconds; 3 unless it is given */
  duration?: number
}

interface BodyText extends Omit<PopupText, 'template'> {
  /** Markup. Values in it must be escaped. */
  body: string
}

interface TextInputConfirmConfig extends BodyText {
  /** What the user must type */
  confirmText: string
}

interface CheckboxConfirmConfig extends BodyText {
  /** Plain text */
  optionLabel: string
  optionDefault?: boolean
  /** Message keys */
  okayLabel?: string
  cancelLabel?: string
}

export interface PopupService extends PopupOperations {
  countdownConfirm(config: CountdownConfirmConfig): angular.IPromise<true | undefined>
  textInputConfirm(config: TextInputConfirmConfig): angular.IPromise<true | undefined>
  checkboxConfirm(
    config: CheckboxConfirmConfig,
  ): angular.IPromise<{ confirm: true; option: boolean } | undefined>
}

const DEFAULT_DURATION = 3

/** Questions before something is destroyed. The UI kit gives the service its plain popups. */
export const buildPopupService = injectable(
  ['$rootScope', '$interval', '$translate', '$toast'],
  ($rootScope, $interval, $translate, $toast) => {
    const cancelButton = (label = 'default.cancel.label'): PopupButton => ({
      text: $translate.text(label),
      type: 'button-default',
    })
    const okayButton = (
      onTap: PopupButton['onTap'],
      label = 'default.okay.label',
    ): PopupButton => ({
      text: $translate.text(label),
      type: 'button-positive',
      onTap,
    })

    /** Shows a popup with a scope of its own, which ends with it. */
    const ask = <Result>(popup: object, options: PopupOptions) => {
      const scope = Object.assign($rootScope.$new(true), { popup })
      const answer = service.show<Result>({
        ...options,
        cssClass: clsx(LOSS, options.cssClass),
        scope,
      })
      const end = () => scope.$destroy()
      answer.then(end, end)
      return { answer, scope }
    }

    const service = {
      countdownConfirm(config) {
        config.duration ||= DEFAULT_DURATION
        const { template, cssClass, title, subTitle, duration } = config
        const okay = okayButton((event) => {
          if (popup.duration <= 0) return true
          event.preventDefault()
        })
        const popup = new CountdownConfirmController(duration, okay.text)
        const relabel = () => {
          okay.text = popup.getConfirmLabel()
        }
        relabel()
        const buttons = [cancelButton(), okay]
        const { answer, scope } = ask<true>(popup, { template, cssClass, title, subTitle, buttons })
        scope.$on(VIEW_EVENTS.SCOPE_DESTROY, popup.start($interval, relabel))
        return answer
      },

      textInputConfirm({ body, confirmText, cssClass, title, subTitle }) {
        const popup = { confirmText: '' }
        const onInput = ({ target }: InputEvent) => {
          popup.confirmText = (target as HTMLInputElement).value.trim()
        }
        const okay = okayButton((event) => {
          if (popup.confirmText === confirmText) return true
          event.preventDefault()
          $toast.showI18nMessage({
            messageId: 'popup.confirm.input.invalid.message',
            messageParams: { rejectedValue: popup.confirmText, expectedValue: confirmText },
            type: 'error',
          })
        })
        const autocapitalize = confirmText === confirmText.toUpperCase() ? 'characters' : 'off'
        const attributes = {
          onInput,
          autocapitalize,
          autocomplete: 'off',
          // On a phone it would bring up the keyboard over the question.
          autofocus: !isPhoneBuild(),
          'aria-label': title,
        }
        return ask<true>(popup, {
          template: wrapBody(body),
          inputs: [{ attributes }],
          cssClass,
          title,
          subTitle,
          buttons: [cancelButton(), okay],
        }).answer
      },

      checkboxConfirm({ body, optionLabel, optionDefault, okayLabel, cancelLabel, ...text }) {
        const { cssClass, title, subTitle } = text
        const popup = { option: optionDefault === true }
        const box = {
          type: 'checkbox' as const,
          label: optionLabel,
          checked: popup.option,
          handler({ checked }: { checked?: boolean }) {
            popup.option = Boolean(checked)
          },
        }
        return ask<{ confirm: true; option: boolean }>(popup, {
          template: wrapBody(body),
          inputs: [box],
          cssClass,
          title,
          subTitle,
          buttons: [
            cancelButton(cancelLabel),
            okayButton(() => ({ confirm: true, option: popup.option }), okayLabel),
          ],
        }).answer
      },
    } as PopupService
    return service
  },
)

declare module '~/platform/services' {
  interface Services {
    $popup: PopupService
    $interval: angular.IIntervalService
  }
}
