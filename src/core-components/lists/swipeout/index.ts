export { splitObject } from './split-object'
export type { SwipeButton } from './swipe-buttons'
export { Swipeout, type SwipeoutProps } from './swipeout'
