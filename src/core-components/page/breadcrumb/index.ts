export { NavigationBreadcrumb } from './breadcrumb'
export { BreadcrumbType, type NavigationBreadcrumbPath } from './breadcrumb-type'
