/*
 * Shows the page header with its back button, and links of which one leads to the current page.
 * Both sit inside a StoreProvider whose service is a small Redux store made here.
 */
import { legacy_createStore as createStore } from 'redux'
import { Link } from '~/core-components/buttons/link'
import { ViewHeader } from '~/core-components/page/view-header'
import { StoreProvider } from '~/state/components/fuse'
import { buildState$, type StoreService } from '~/state/store/store-service'
import type { Section } from '../section'

/**
 * The reducer returns its state untouched, so the store stays an empty object whatever is
 * dispatched.
 */
const store = createStore((state: object = {}) => state)
/**
 * Spreading keeps the store's own methods, which do not depend on "this", and adds the state$
 * stream.
 */
const service = { ...store, state$: buildState$(store) } as unknown as StoreService

const PAGES = { 'app.home': 'Home', 'app.forms': 'Forms', 'app.settings': 'Settings' }

export const section: Section = {
  name: 'Page header and links',
  group: 'Components',
  // Each link is told that the app is on app.forms, so activeClassName concerns the Forms link
  // alone.
  render: () => (
    <StoreProvider store={service}>
      <div className="Showcase__screen">
        <ViewHeader showBackButton>
          <h1 className="ViewHeader__title">
            Inspect the north bearings before the deck is closed
          </h1>
        </ViewHeader>
        <div className="list">
          {Object.entries(PAGES).map(([name, label]) => (
            <Link
              key={name}
              to={name}
              navState={{ currentState: { name: 'app.forms' } }}
              className="item"
              activeClassName="item-selected"
            >
              {label}
            </Link>
          ))}
        </div>
      </div>
    </StoreProvider>
  ),
}
