export { ViewHeader, type ViewHeaderProps, ViewHeaderView } from './view-header'
