export { Page } from './page'
export { pageElementsModule } from './page-elements'
export { PageHeader, type PageHeaderProps } from './page-header'
export { scrollPartsOf } from './parts'
