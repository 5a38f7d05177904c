/*
 * Wraps `ImgTouchCanvas` in an Angular element. Each new `imageUrl` disposes of the old panel and
 * builds another on the same canvas, and its gestures are passed to the handlers given as
 * attributes. Destroying the scope ends the last panel.
 */
import angular from 'angular'
import { platform } from '~/core-utilities/device-services/device'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Gesture } from './gestures'
import './image-panel.css'
import { ImgTouchCanvas } from './img-touch-canvas'

type Handler = (locals?: object) => unknown

/**
 * Scope names and their gestures. `onDblTap` becomes the binding `onImgDblTap`, so the attribute
 * is `on-img-dbl-tap`.
 */
const HANDLERS = {
  onTap: 'tap',
  onDblTap: 'dbltap',
  onLongPress: 'longpress',
  onSwipeUp: 'swipeup',
  onSwipeDown: 'swipedown',
  onSwipeLeft: 'swipeleft',
  onSwipeRight: 'swiperight',
} as const satisfies Record<string, Gesture>

type HandlerName = keyof typeof HANDLERS

type PanelScope = angular.IScope &
  Record<HandlerName, Handler> & { imageUrl?: string; onImgFailure: Handler }

const handlerNames = Object.keys(HANDLERS) as HandlerName[]

function call(name: HandlerName, handler: Handler) {
  try {
    const result = handler()
    // An attribute may name a function instead of calling it; evaluating it then yields that
    // function, which still has to run.
    if (typeof result === 'function') result()
  } catch (error) {
    console.warn(`an error occurred attempting to call event ${name}`)
    console.error(error)
  }
}

/**
 * `<image-panel image-url="slide.url" on-img-dbl-tap="close()">` fills its parent with a picture to
 * look at closely.
 */
const imagePanel = (): angular.IDirective<PanelScope> => ({
  restrict: 'E',
  replace: true,
  template: '<canvas class="ImagePanel" role="img"></canvas>',
  scope: {
    imageUrl: '=',
    onImgFailure: '&',
    ...Object.fromEntries(handlerNames.map((name) => [name, `&${name.replace('on', 'onImg')}`])),
  },
  link(scope, element) {
    let panel: ImgTouchCanvas | undefined
    scope.$watch('imageUrl', (path?: string) => {
      // Two panels on one canvas would both answer each touch and draw over each other.
      panel?.dispose()
      panel = undefined
      if (!path) return
      const canvas = element[0] as unknown as HTMLCanvasElement
      panel = new ImgTouchCanvas({
        canvas,
        path,
        desktop: !platform.isWebView(),
        // The picture's `error` event comes outside a digest.
        onFailure: () => scope.$applyAsync(() => scope.onImgFailure()),
      })
      for (const name of handlerNames)
        panel.subscribe(HANDLERS[name], () => {
          call(name, scope[name])
          // Still reached when a handler throws, since `call` catches and logs the error.
          scope.$applyAsync()
        })
    })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => panel?.dispose())
  },
})

export const imagePanelModule = angular
  .module('app.components.image-panel', [])
  .directive('imagePanel', imagePanel).name
