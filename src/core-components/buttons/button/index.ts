export { Button } from './button'
export { ButtonView } from './button-view'
export { IconButton } from './icon-button'
