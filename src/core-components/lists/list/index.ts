export { listAnimation } from './animated-rows'
export { List, type ListProps } from './list'
export { RowWindow } from './row-window'
