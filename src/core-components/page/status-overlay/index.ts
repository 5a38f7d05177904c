export { LoadMoreComponent } from './load-more'
export { type NoDataProps, StatusOverlayComponent, type StatusOverlayProps } from './status-overlay'
