export { StatefulButton } from './stateful-button'
export { type labelType, StatefulButtonView } from './stateful-button-view'
