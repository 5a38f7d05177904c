export { NavigationBar, NavigationBarHOC, navigationBarLinkProps } from './navigation-bar'
export { ViewTabs } from './view-tabs'
