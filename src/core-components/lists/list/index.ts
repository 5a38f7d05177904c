export { listAnimation } from './animated-rows'
export { List } from './list'
export { RowWindow } from './row-window'
