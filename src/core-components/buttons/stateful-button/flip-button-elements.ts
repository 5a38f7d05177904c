/*
 * Supplies what the two AngularJS flip buttons have of their own: their faces, their shared
 * template and their directives. FlipButton keeps the state and handles presses; it turns each
 * face here into a label, a style and a handler when it initialises. The template reads the result
 * through the controller's alias, with the start face in front and whatever `back` picks behind.
 */
import type angular from 'angular'
import { BUTTON_STATES } from './button-states'
import { type Faces, FlipButton } from './flip-button'
import './stateful-button.css'

const { START, CONFIRM, WORKING, SUCCESS, FAILURE } = BUTTON_STATES

/**
 * A face's name also picks its attributes: with `loading` as the working name, the screen sets
 * loading-label and loading-style. Start has no label to fall back on, since FlipButton gives up
 * without start-label.
 */
const buildFaces = (prefix: string, working: string): Faces => ({
  [START]: { name: 'start', style: `${prefix}-start StatefulButton_start` },
  [WORKING]: {
    name: working,
    label: `confirm.button.${working}.label`,
    style: `${prefix}-${working} StatefulButton_working`,
    fixedStyle: 'icon',
  },
  [SUCCESS]: {
    name: 'success',
    label: 'confirm.button.success.label',
    style: `${prefix}-success StatefulButton_success`,
  },
  [FAILURE]: {
    name: 'failure',
    label: 'confirm.button.failure.label',
    style: `${prefix}-failure StatefulButton_failure`,
  },
})

export class StatefulButtonController extends FlipButton {
  protected readonly name = 'StatefulButton'
  protected readonly faces = buildFaces('stateful-button', 'working')
}

export class ConfirmButtonController extends FlipButton {
  protected readonly name = 'ConfirmButton'
  /**
   * The mere presence of a CONFIRM face makes FlipButton ask before it starts. The second press
   * then runs on-confirm.
   */
  protected readonly faces = {
    ...buildFaces('confirm-button', 'loading'),
    [CONFIRM]: {
      name: 'confirm',
      label: 'confirm.button.confirm.label',
      style: 'confirm-button-confirm StatefulButton_confirm',
    },
  }
}

/**
 * `button` must equal the directive's controllerAs, because it is pasted into each expression.
 */
const template = (className: string, button: string) => `
  <button type="button" class="${className} StatefulButton StatefulButton_style"
    ng-class="{flipped: ${button}.isFlipped, StatefulButton_flipped: ${button}.isFlipped}"
    aria-live="polite" aria-busy="{{${button}.isWorking()}}">
    <span class="StatefulButton__face">
      <span class="StatefulButton__front StatefulButton__front_style" ng-class="${button}.states[0].style"
        aria-hidden="{{${button}.isFlipped}}">
        <span class="StatefulButton__content" ng-bind="${button}.states[0].label | translate"></span>
      </span>
      <span class="StatefulButton__back StatefulButton__back_style" ng-class="${button}.back.style"
        aria-hidden="{{!${button}.isFlipped}}">
        <span class="StatefulButton__content">
          <span ng-bind="${button}.back.label | translate"></span>
          <ion-spinner name="dots" ng-if="${button}.isWorking()"></ion-spinner>
        </span>
      </span>
    </span>
  </button>`

/**
 * The scope is isolated, so only `api` and `working` are bound, both optional. Labels, styles and
 * handlers are read from the raw attributes instead, and the handlers run on the parent scope.
 */
const buildDirective =
  (className: string, controllerAs: string, controller: typeof StatefulButtonController) =>
  (): angular.IDirective => ({
    restrict: 'E',
    scope: {},
    bindToController: { api: '=?', working: '=?' },
    controller,
    controllerAs,
    template: template(className, controllerAs),
  })

/** `<stateful-button start-label="default.save.label" on-start="vm.save()">` */
export const statefulButton = buildDirective(
  'stateful-button-wrapper',
  'statefulButton',
  StatefulButtonController,
)

/** The same, but it asks once more before it starts what `on-confirm` says. */
export const confirmButton = buildDirective(
  'confirm-button',
  'confirmButton',
  ConfirmButtonController as never,
)
