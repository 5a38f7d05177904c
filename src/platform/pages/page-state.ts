import type { Ng1StateDeclaration, Ng1ViewDeclaration, StateProvider } from '@uirouter/angularjs'

/** The page that fills one view of the template around it. */
export interface PageView extends Ng1ViewDeclaration {
  /** False: the page is built anew at every visit instead of being kept alive. */
  cache?: boolean
}

export interface PageState extends Ng1StateDeclaration {
  name: string
  /** A message key; its text becomes the document's title. */
  title?: string
  views?: Record<string, PageView>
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
