/*
 * Draws the card for a new project on a fake store, fills in its form and saves twice, to see what
 * is sent. The organization is known by its id alone, which has to be enough for the request.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { click, openPage, pass, type } from '~/core-components/test-components'
import { StoreProvider } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import { CreateProjectCard } from './create-project-card'

const { draw } = openPage()

it('creates the project in the organization whose projects are shown, private or not', async () => {
  const dispatch = vi.fn()
  const organization = { id: 'o1', item: null }
  const state$ = new BehaviorSubject({
    // The organization itself still loads.
    model: { organization: null, observables: { organization } },
    projects: { createProject: { status: RequestStatus.PENDING } },
  })
  // The store is the state stream with the subject and the dispatch attached; the cast spares the
  // test a complete store.
  const store = Object.assign(state$.pipe(), { state$, dispatch }) as never
  await draw(
    <StoreProvider store={store}>
      <CreateProjectCard />
    </StoreProvider>,
  )
  await click('.CreateCard_placeholder')
  await pass(300)
  await type('input', 'Mast')
  // Clears earlier calls first, so each save returns just its own payloads.
  const save = async () => {
    dispatch.mockClear()
    await pass(300)
    await click('.CreateCard__saveButton')
    return dispatch.mock.calls.map(([{ payload }]) => payload)
  }
  const id = expect.any(String)
  const project = { id, name: 'Mast', orgId: 'o1', locationOrientation: 'many' }
  // An untouched checkbox is sent as false, not left out.
  expect(await save()).toEqual([{ ...project, isPrivate: false }])
  await click('[type=checkbox]')
  expect(await save()).toEqual([{ ...project, isPrivate: true }])
})
