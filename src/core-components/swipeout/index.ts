export type { SwipeButton } from './swipe-buttons'
export { Swipeout, type SwipeoutProps } from './swipeout'
export { splitObject } from './utils'
