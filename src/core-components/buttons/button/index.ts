export { Button, type ButtonProps } from './button'
export { ButtonView } from './button-view'
export { StatefulButton, type StatefulButtonProps } from './stateful-button'
export { type labelType, StatefulButtonView } from './stateful-button-view'
