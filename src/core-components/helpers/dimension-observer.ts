import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  endWith,
  ignoreElements,
  map,
  type Observable,
  startWith,
  takeUntil,
} from 'rxjs'
import {
  FRAME,
  getWindowHeight,
  getWindowWidth,
  throttleLast,
  windowResizes$,
} from '~/core-utilities/window-size'

interface ObserverOptions {
  /** Which sides count as a change. */
  height?: boolean
  width?: boolean
  throttleTime?: number
}

/**
 * The sizes of the window and of an element, which its view hands to `handler`; they are absent while
 * there is none. The stream ends with the properties of its component.
 */
export function createDimensionObserver(
  props$: Observable<unknown>,
  { height = true, width = true, throttleTime = FRAME }: ObserverOptions = {},
) {
  const element$ = new BehaviorSubject<HTMLElement | null | undefined>(null)
  const getKey = (size: (number | undefined)[]) =>
    height && width ? size.join('|') : size[height ? 0 : 1]

  const available$ = element$.pipe(
    map((element) => [element?.offsetHeight, element?.offsetWidth]),
    distinctUntilChanged(Object.is, getKey),
  )
  const window$ = windowResizes$.pipe(
    throttleLast(throttleTime),
    startWith(null),
    map(() => [getWindowHeight(), getWindowWidth()]),
    distinctUntilChanged(Object.is, getKey),
  )
  return {
    handler: (element?: HTMLElement | null) => element$.next(element),
    stream: combineLatest([available$, window$]).pipe(
      map(([[availableHeight, availableWidth], [windowHeight, windowWidth]]) => ({
        availableHeight,
        availableWidth,
        windowHeight,
        windowWidth,
      })),
      takeUntil(props$.pipe(ignoreElements(), endWith(null))),
    ),
  }
}
