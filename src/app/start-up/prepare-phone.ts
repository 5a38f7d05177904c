/*
 * Waits for the platform, then sets up the keyboard, the watcher that keeps fields in sight, and
 * the status bar. The splash screen goes last, on a timer, so the rest is in place by then.
 */
import { platform } from '~/core-utilities/device-services'
import { phoneBridge, platformReady } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { keepFieldsInSight } from './keep-fields-in-sight'

const SPLASH_SCREEN_TIME = 2000

function prepareKeyboard() {
  if (!phoneBridge.keyboard) return
  phoneBridge.keyboard.hideAccessoryBar(true)
  phoneBridge.keyboard.disableScroll(platform.isIOS())
  platform.isFullScreen = false
}

function prepareStatusBar() {
  const isApple = platform.isIOS() || platform.isIPad()
  phoneBridge.statusBar?.overlaysWebView(isApple)
  if (isApple) phoneBridge.statusBar?.styleLightContent()
}

function hideSplashScreen() {
  // Runs from a timer, where no caller could catch the error; the app goes on either way.
  try {
    phoneBridge.splashScreen?.hide()
  } catch (error) {
    console.error(error)
  }
}

/** Fits keyboard, splash screen and status bar to the app; a browser has none of them. */
export const preparePhone = injectable(['$timeout'], async ($timeout) => {
  await platformReady()
  prepareKeyboard()
  // The subscription is not kept, so the watcher runs as long as the page lives.
  keepFieldsInSight()
  if (phoneBridge.splashScreen) $timeout(hideSplashScreen, SPLASH_SCREEN_TIME)
  prepareStatusBar()
})
