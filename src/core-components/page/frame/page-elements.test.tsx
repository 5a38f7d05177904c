/*
 * Draws the legacy directives in a real AngularJS scope, with their React parts connected to a
 * test store. `open` builds both and hands back what a test needs to change the scope, press
 * buttons and read the recorded actions.
 */
import type { ReactNode } from 'react'
import { expect, it, onTestFinished, vi } from 'vitest'
import { startLegacy, until } from '~/core-components/test-legacy'
import { I18nComponent } from '~/core-utilities/i18n'
import { componentBridgeModule } from '~/platform/component-bridge'
import { stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { toggleMenu } from '~/state/menu-actions'
import { pageElementsModule } from '.'

/**
 * A state below `app.members`, so the Members tab has to count as current without an exact match.
 */
const ROUTER = { currentState: { name: 'app.members.list' } }

/**
 * The reducer hands its state back unchanged, so a press is seen in `store.actions` while the
 * route stays as it was.
 */
function open(template: string, values: object) {
  const store = buildTestStore(
    (state: object = { router: ROUTER }, _action: ReduxAction) => state,
    [],
  )
  const { get, draw, scope } = startLegacy([componentBridgeModule, pageElementsModule], {
    componentWrapper: (component: ReactNode) => (
      <StoreProvider store={store as never}>{component}</StoreProvider>
    ),
  })
  // Set on the component itself and so shared by all tests; each call puts the translator of its
  // own injector there before it draws.
  I18nComponent.dependencies = { $translate: get('$translate') }
  const page = draw(template, values)
  onTestFinished(() => scope.$destroy())
  const find = (selector: string) => page.querySelector(selector) as HTMLElement
  return { store, scope, page, find }
}

it('a template has the header of all pages, with its own live buttons in it', async () => {
  const goBack = vi.fn()
  const { store, scope, find } = open(
    `<view-header view-title="title" show-back-button="true" on-go-back="goBack">
      <button ng-repeat="name in names" ng-click="names.push('Save')">{{name}}</button>
    </view-header>`,
    { title: 'Members', names: ['Add'], goBack },
  )
  expect(find('h1').textContent).toBe('Members')
  // The press runs `ng-click` in the template's scope, so `ng-repeat` has to add a second button
  // inside the React header.
  find('.Page__headerRight button').click()
  scope.$apply('title = "People"')
  await until(() =>
    expect(find('.Page__header').textContent?.replace(/\s/g, '')).toBe('PeopleAddSave'),
  )
  find('[title=Menu]').click()
  find('[title=Back]').click()
  // Back calls the given handler and leaves no action; only the menu button reaches the store.
  expect(store.actions).toEqual([toggleMenu()])
  expect(goBack).toHaveBeenCalledOnce()
})

it('tabs follow the route, or their owner', () => {
  // A pressed tab looks so for a moment, which would outlast the test.
  vi.useFakeTimers()
  const onClick = vi.fn()
  const { store, page } = open('<view-tabs tabs="tabs"></view-tabs>', {
    tabs: [
      { label: 'Members', to: 'app.members' },
      { label: 'Teams', to: 'app.teams', toParams: { id: 1 } },
      { label: 'Chart', isActive: true, onClick },
    ],
  })
  const tabs = [...page.querySelectorAll<HTMLElement>('.NavigationBar__link')]
  const isCurrent = (tab: Element) => tab.matches('.NavigationBar__link_active')
  // Members is current through the route, Chart through its own `isActive`.
  expect(tabs.filter(isCurrent).map((tab) => tab.textContent)).toEqual(['Members', 'Chart'])
  // Skips Members. Teams has a `to` and dispatches; Chart has an `onClick`, which is called
  // without any action.
  for (const tab of tabs.slice(1)) tab.click()
  expect(store.actions).toEqual([stateGo('app.teams', { id: 1 })])
  expect(onClick).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
