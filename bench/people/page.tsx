/*
 * Draws the personnel overview over a store that already knows the organization, and puts
 * timeOpening on window. When the component initialises its list, the dispatch handed to it loads
 * all 5,000 records in the same call. The store outlives each opening: timeOpening takes the
 * component away and builds it again on the state that is there.
 */
import { createRoot } from 'react-dom/client'
import { combineReducers, legacy_createStore as createStore, type Reducer } from 'redux'
import { organizationReduxItem } from '~/app/model/live-items'
import { model } from '~/app/model/reducers'
import { PersonnelViewOverview } from '~/personnel/components/overview'
import { peopleComparator } from '~/personnel/people-order'
import type { PeopleRecord } from '~/personnel/people-record'
import { personnelSlice } from '~/personnel/store'
import { reduxList } from '~/personnel/store/people-list'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { buildState$ } from '~/state/store/store-service'
import '../../src/app/styles/index.css'
import { whenDrawn } from '../drawn-rows'
import { nameOf } from '../names'
import { showKeys } from '../show-keys'

/** The people of a large organization, whom the device holds already, in the order of the server. */

const ORGANIZATION = { id: 'o', name: 'Calder Valley' }

const people = Array.from({ length: 5000 }, (_, index): PeopleRecord => {
  const id = `p${index}`
  // Every hundredth record is a team, which makes 50 teams among 4,950 people. Record 300 is "Crew
  // 300" of the type "Crews 6", as 300 % 7 is 6.
  if (index % 100 === 0) {
    const namePlural = `Crews ${index % 7}`
    return { id, collection: 'teams', name: `Crew ${index}`, type: { name: 'Crew', namePlural } }
  }
  const { firstName, lastName } = nameOf(index)
  // Person 7 is "Tomasz Adeyemi 7", with avc 7, an alias u7 and a last time online 7 seconds ago.
  // Those whose number divides by three have no alias.
  return {
    id,
    collection: 'personnel',
    name: `${firstName} ${lastName}`,
    role: 'Rigger',
    avc: index % 14,
    aliasFor: index % 3 ? { id: `u${index}`, collection: 'personnel' } : null,
    lastOnline: Date.now() - index * 1000,
    lastSeen: Date.now(),
  }
}).sort(peopleComparator)

const store = createStore(
  combineReducers({
    ...personnelSlice.reducers,
    model,
    auth: (state = {}) => state,
  }) as unknown as Reducer<unknown, ReduxAction>,
)
const meta = { id: ORGANIZATION.id }
// Initialises the item before its success is reported, both under the organization's id, and
// before anything is rendered.
store.dispatch(organizationReduxItem.actions.initItem({ id: ORGANIZATION.id }))
store.dispatch(organizationReduxItem.actions.loadItemSuccess({ item: ORGANIZATION }, meta))

showKeys()

/** What the list asks for is there at once. */
const dispatch = (action: ReduxAction) => {
  // The list has to be initialised before it is filled. The two actions below go straight to the
  // store, so they do not come back here.
  store.dispatch(action)
  if (action.type !== reduxList.actions.initList.TYPE) return action
  const parent = { parentId: ORGANIZATION.id }
  const list = Object.fromEntries(people.map((record) => [record.id, record]))
  store.dispatch(reduxList.actions.loadSuccess({ list }, parent))
  store.dispatch(
    reduxList.actions.loadPageSuccess({ hasMore: false, currentPage: 50, total: 5000 }, parent),
  )
  return action
}

const main = document.querySelector('main') as HTMLElement
const root = createRoot(main)
const show = (page: React.ReactNode) =>
  root.render(
    <StoreProvider store={{ ...store, dispatch, state$: buildState$(store) } as never}>
      {page}
    </StoreProvider>,
  )
show(<PersonnelViewOverview />)

window.timeOpening = async () => {
  show(null)
  // React may take the rows away later than the call, so the clock waits until none is left. If
  // none was there, it does not wait at all.
  while (document.querySelector('.PeopleItem')) await whenDrawn(main)
  const start = performance.now()
  show(<PersonnelViewOverview />)
  let end = start
  while (!document.querySelector('.PeopleItem')) end = await whenDrawn(main)
  return end - start
}
