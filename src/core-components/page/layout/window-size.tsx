import { type ComponentType, type CSSProperties, useEffect, useState } from 'react'
import { delay } from 'rxjs'
import { platform } from '~/core-utilities/device-services/device'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { getWindowHeight, getWindowWidth, windowResizes$ } from '~/core-utilities/window-size'
import type { Wrapped } from './injected'

const PAUSE = 66

/** Browsers of phones tell the new height a moment after the resize. */
const SETTLING = 5

function useWindowSize(getSize: () => number, throttle: number, isFollowing = true) {
  const [size, setSize] = useState(getSize)
  useEffect(() => {
    if (!isFollowing) return
    const following = windowResizes$
      .pipe(throttleEnds(throttle), delay(SETTLING))
      .subscribe(() => setSize(getSize()))
    return () => following.unsubscribe()
  }, [getSize, throttle, isFollowing])
  return size
}

/** Tells a component how wide the window is, in px. */
export const responsiveContent = <Props extends object>(
  WrappedComponent: ComponentType<Props>,
  throttle = PAUSE,
) =>
  function Responsive(props: Wrapped<Props, { viewWidth: number }>) {
    const viewWidth = useWindowSize(getWindowWidth, throttle)
    return <WrappedComponent {...({ viewWidth, ...props } as unknown as Props)} />
  }

/** The browser of a phone counts the room under its own bars to "100vh". */
const hasBarsOverPage = () =>
  !platform.isWebView() && (platform.isAndroid() || platform.isIOS() || platform.isIPad())

/** Gives a component the style that makes it as high as the screen. */
export const screenHeight = <Props extends object>(
  WrappedComponent: ComponentType<Props>,
  throttle = PAUSE,
) =>
  function ScreenHigh(props: Wrapped<Props, { heightStyle: CSSProperties }>) {
    const [isMeasured] = useState(hasBarsOverPage)
    const height = useWindowSize(getWindowHeight, throttle, isMeasured)
    const heightStyle = { height: isMeasured ? height : '100vh' }
    return <WrappedComponent {...({ heightStyle, ...props } as unknown as Props)} />
  }
