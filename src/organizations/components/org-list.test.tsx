/*
 * Follows the card for a new organization through the modes of the list: hidden at first, then
 * offered, then held open with text in its form. The store is a stub whose dispatch does nothing.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it } from 'vitest'
import { ViewMode } from '~/core-components/enums'
import { click, openPage, pass, type } from '~/core-components/test-components'
import { StoreProvider } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import { OrgList } from './org-list'

const { draw } = openPage()
const state$ = new BehaviorSubject({ org: { createOrg: { status: RequestStatus.PENDING } } })
/**
 * Without operators `pipe()` returns the subject itself, so the store and its `state$` are one
 * object.
 */
const store = Object.assign(state$.pipe(), { state$, dispatch: () => {} }) as never

/**
 * LOADING comes with an empty list, so the form has to outlast the cards around it.
 */
const show = (mode: ViewMode) =>
  draw(
    <StoreProvider store={store}>
      <OrgList mode={mode} list={mode === ViewMode.LOADING ? [] : [{ id: 'o1', name: 'bay' }]} />
    </StoreProvider>,
  )
const isThere = (selector: string) => document.querySelector(selector) !== null

it('offers a new organization once it has loaded, and keeps the form that is open', async () => {
  await show(ViewMode.LOADING_MORE)
  expect(isThere('.CreateCard')).toBe(false)
  await show(ViewMode.SUCCESS)
  // The other cards would move if it went then.
  await show(ViewMode.EOTHER)
  await click('.CreateCard_placeholder')
  await pass(300)
  await type('input', 'Peak Repairs')
  // A form that was mounted anew would show an empty input.
  for (const mode of [ViewMode.LOADING_MORE, ViewMode.LOADING, ViewMode.EOTHER]) {
    await show(mode)
    expect(document.querySelector('input')?.value).toBe('Peak Repairs')
  }
  // The last mode shown is EOTHER, where the card stayed on from before; closing its form lets it
  // go.
  await click('.CreateCard__cancelButton')
  await pass(300)
  expect(isThere('.CreateCard')).toBe(false)
})
