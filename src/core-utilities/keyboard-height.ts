import { fromEvent, map, merge, type Observable, of, startWith } from 'rxjs'
import { KEYBOARD_EVENTS } from '~/platform/phone-bridge'
import { platform } from './device-services/device'

interface KeyboardEvent extends Event {
  keyboardHeight?: number
  detail?: { keyboardHeight?: number }
}

/** An Android phone makes the page itself smaller, unless the app fills the whole screen. */
export const isKeyboardOverPage = () =>
  platform.isWebView() && (!platform.isAndroid() || platform.isFullScreen)

const onWindow = (names: readonly string[]) =>
  merge(...names.map((name) => fromEvent<KeyboardEvent>(window, name)))

/** How much of the page the phone's keyboard covers, in pixels; 0 at first and while it is closed. */
export const watchKeyboardHeight = (): Observable<number> =>
  isKeyboardOverPage()
    ? merge(
        onWindow(KEYBOARD_EVENTS.SHOWN).pipe(
          map(({ keyboardHeight, detail }) => keyboardHeight || detail?.keyboardHeight || 0),
        ),
        onWindow(KEYBOARD_EVENTS.HIDDEN).pipe(map(() => 0)),
      ).pipe(startWith(0))
    : of(0)
