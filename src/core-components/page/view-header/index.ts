export { ViewHeader, ViewHeaderView } from './view-header'
