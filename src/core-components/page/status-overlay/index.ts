export { LoadMoreComponent } from './load-more'
export { type NoDataProps, StatusOverlayComponent } from './status-overlay'
