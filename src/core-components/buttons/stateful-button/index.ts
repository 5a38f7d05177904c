export { StatefulButton, type StatefulButtonProps } from './stateful-button'
export { type labelType, StatefulButtonView } from './stateful-button-view'
