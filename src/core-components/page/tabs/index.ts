export { NavigationBar, NavigationBarHOC, navigationBarLinkProps } from './navigation-bar'
export { type ViewTab, ViewTabs } from './view-tabs'
