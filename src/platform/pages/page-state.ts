import type { Ng1StateDeclaration, Ng1ViewDeclaration, StateProvider } from '@uirouter/angularjs'
import type { Services } from '~/platform/services'

/** The page that fills one view of the template around it. */
export interface PageView extends Ng1ViewDeclaration {
  /** False: the page is built anew at every visit instead of being kept alive. */
  cache?: boolean
}

/** What the pages of an area have in common; who reads it adds its type. */
// biome-ignore lint/suspicious/noEmptyInterface: others fill it
export interface PageData {}

export interface PageState extends Ng1StateDeclaration {
  name: string
  data?: PageData
  /** A message key; its text becomes the document's title. */
  title?: string
  views?: Record<string, PageView>
  /** Loads the code of its pages into the running app. */
  loadScreens?($injector: Services['$injector']): Promise<unknown>
}

/** The view that fills the whole window. */
export const ROOT_VIEW = '$default'

/** A configuration block that registers the route states of a feature. */
export const registerStates = (...states: PageState[]) =>
  Object.assign(
    ($stateProvider: StateProvider) => {
      for (const state of states) $stateProvider.state(state)
    },
    { $inject: ['$stateProvider'] },
  )

interface HostOptions {
  /** An expression on the page's scope that gives the component's properties. */
  props?: string
  className?: string
}

/** The template of a page that is one component, which is registered in the injector by its name. */
export const hostComponent = (name: string, { props, className }: HostOptions = {}) => {
  const attributes = Object.entries({ name, props, class: className }).flatMap(([key, value]) =>
    value ? `${key}="${value}"` : [],
  )
  return `<react-component ${attributes.join(' ')}></react-component>`
}
