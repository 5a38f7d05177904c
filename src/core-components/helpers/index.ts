export { persistEvent, stopPropagation } from './events'
export { getItemTitle, shouldStateUpdate } from './records'
export { createToggleOnceState, createToggleState } from './toggle-state'
export { useTimer } from './use-timer'
