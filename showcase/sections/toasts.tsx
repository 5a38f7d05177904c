/*
 * Offers a button for each kind of toast, using the real toast service. The service comes from an
 * AngularJS injector built when the module loads, and the buttons call it directly.
 */
import angular from 'angular'
import { toastModule } from '~/core-components/overlays/toast'
import type { ToastService } from '~/core-utilities/toast'
import type { Section } from '../section'
import { showcaseModule } from '../start-services'

/**
 * The second argument turns on strict injection: a service whose dependencies are not annotated
 * fails here, as the section is imported.
 */
const $toast = angular
  .injector(['ng', showcaseModule, toastModule], true)
  .get<ToastService>('$toast')

/**
 * The values are functions, so no toast opens before a click. The braces and the tag in the
 * rejected value should show up literally. The toast with an action turns autoClose off.
 */
const TOASTS = {
  Saved: () => $toast.showMessage('', 'Saved', 'success'),
  Failed: () =>
    $toast.showI18nMessage({
      type: 'error',
      messageId: 'popup.confirm.input.invalid.message',
      messageParams: { rejectedValue: '{{7*7}} <b>x</b>', expectedValue: 'DELETE' },
    }),
  'With a title': () =>
    $toast.showMessage('The crane is booked until four o’clock.', 'Maria Lindqvist', 'info'),
  'With an action': () =>
    $toast.showMessage('New version available!', null, 'info', {
      action: { label: 'Update', className: 'button button-small button-balanced', handler() {} },
      toastOptions: { autoClose: false },
    }),
  Warning: () => $toast.showMessage('Your app version is no longer supported.', null, 'warning'),
  'Close all': () => $toast.dismiss(),
}

export const section: Section = {
  name: 'Toasts',
  group: 'Components',
  render: () => (
    <div className="Showcase__row">
      {Object.entries(TOASTS).map(([label, show]) => (
        <button key={label} type="button" className="button" onClick={show}>
          {label}
        </button>
      ))}
    </div>
  ),
}
