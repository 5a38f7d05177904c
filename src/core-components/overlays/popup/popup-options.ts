import type angular from 'angular'
import type { PopupInput } from '~/platform/ui-kit'

/** The `cssClass` of a question whose "OK" loses something: the button takes the colour of danger. */
export const LOSS = 'popup-loss'

export interface PopupButton {
  text: string
  type?: string
  /** What it returns is the popup's result. Preventing the event's default keeps the popup open. */
  onTap?(event: Event): unknown
}

export interface PopupText {
  /** Markup of the body. Values in it must be escaped; it is never read as a template. */
  template?: string
  cssClass?: string
  /** Plain text, as is the second title. */
  title?: string
  subTitle?: string
}

export interface PopupOptions extends PopupText {
  /** Its updates also bring new labels of the buttons to the page. */
  scope?: angular.IScope
  inputs?: PopupInput[]
  buttons?: PopupButton[]
  /** Takes the question away, without an answer. */
  needsNoAnswer?: PromiseLike<unknown>
}

/** What the UI kit gives to the popup service. */
export interface PopupOperations {
  show<Result = unknown>(options: PopupOptions): angular.IPromise<Result | undefined>
  confirm(options: PopupText): angular.IPromise<boolean | undefined>
  alert(options: PopupText): angular.IPromise<unknown>
  prompt(options: PopupText): angular.IPromise<string | undefined>
}
