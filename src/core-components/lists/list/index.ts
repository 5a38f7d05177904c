export { listAnimation } from './animated-rows'
export { List } from './list'
export { RowWindow } from './row-window'
export { NoticePlaceContext, RowsWithStatus } from './rows-with-status'
