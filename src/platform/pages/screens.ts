import { fetchAhead } from '~/platform/fetch-ahead'
import { injectable, type Services } from '~/platform/services'
import { type PageState, type PageView, registerStates } from './page-state'

/** What the code of a feature's pages exports. */
export interface Screens {
  /** The module of all that their templates name: components, controllers, directives. */
  screens: string
}

/** The code of a page could not be fetched. */
export class MissingScreens extends Error {
  constructor(
    message?: string,
    options?: ErrorOptions,
    /** Asked for once more, the browser would go on waiting for the same answer. */
    readonly isOnItsWay = false,
  ) {
    super(message, options)
  }
}

interface ScreenView<Code> extends Omit<PageView, 'template'> {
  /** A text, or one that comes with the code. */
  template?: string | ((code: Code) => string)
}

export interface ScreenState<Code> extends Omit<PageState, 'views' | 'loadScreens'> {
  views: Record<string, ScreenView<Code>>
}

/**
 * Code that loads when it is first needed, or ahead of that, once a signed-in member's app is idle.
 * For pages `registerScreens` does it; a dialog that opens over any page asks for its own.
 */
export function codeOnDemand<Code extends Screens>(load: () => Promise<Code>) {
  fetchAhead(load)
  return async ({ loadNewModules }: Pick<Services['$injector'], 'loadNewModules'>) => {
    const code = await load().catch((cause) => {
      throw new MissingScreens('The code of a page could not be fetched', { cause })
    })
    loadNewModules([code.screens])
    return code
  }
}

/**
 * A configuration block for route states whose pages have code of their own, which loads with the
 * first of them:
 *
 *   registerScreens(() => import('./screens'), {
 *     name: settingsStates.settings,
 *     url: '/settings',
 *     views: { appContent: { template: ({ settingsPage }) => settingsPage, controller: '…' } },
 *   })
 */
export function registerScreens<Code extends Screens>(
  load: () => Promise<Code>,
  ...states: ScreenState<Code>[]
) {
  let loading: Promise<Code>
  const fetchCode = codeOnDemand(load)
  const loadScreens = ($injector: Services['$injector']) => {
    loading = fetchCode($injector)
    return loading
  }
  const waitForCode = ({ template = '', ...view }: ScreenView<Code>): PageView => ({
    ...view,
    template: () =>
      loading.then((code) => (typeof template === 'string' ? template : template(code))),
  })
  return registerStates(
    ...states.map(({ views, ...state }) => ({
      ...state,
      loadScreens,
      views: Object.fromEntries(
        Object.entries(views).map(([outlet, view]) => [outlet, waitForCode(view)]),
      ),
    })),
  )
}

/** The code loads while the app still finds out who is there, and what the page shows. */
export const loadScreensOfNextPage = injectable(
  ['$transitions', '$injector'],
  ($transitions, $injector) => {
    $transitions.onStart({}, (transition) => {
      // The page's template waits for it too, and tells when it fails.
      for (const { loadScreens } of transition.entering() as PageState[])
        loadScreens?.($injector).catch(() => {})
    })
  },
)
