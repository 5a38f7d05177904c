import { beforeEach, expect, it, vi } from 'vitest'
import { click, find, openMeasuredPage, press, send } from '~/core-components/test-components'
import { stateGo } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { NavigationBreadcrumb, type NavigationBreadcrumbPath } from '.'

const { draw } = openMeasuredPage()

const ROOM = 20
const crumbs = (...labels: string[]) =>
  labels.map(
    (label): NavigationBreadcrumbPath => ({
      id: label,
      label,
      type: 'project',
      to: 'app.projects.tasks',
    }),
  )
const rowText = () => {
  const row = find('.NavigationBreadcrumb__container').cloneNode(true) as HTMLElement
  row.querySelector('.NavigationBreadcrumb__dropdown')?.remove()
  return row.textContent
}

// Every letter is a pixel wide, and the row grows up to the room that it has.
beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(ROOM)
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockImplementation(() =>
    Math.min(ROOM, rowText().length),
  )
})

const show = async (path?: NavigationBreadcrumbPath[]) => {
  const store = buildTestStore((state: object = {}, _action: ReduxAction) => state, [])
  await draw(
    <StoreProvider store={store as never}>
      <NavigationBreadcrumb path={path} />
    </StoreProvider>,
  )
  return store
}

it.each([
  [['A very long name that fills all'], 'A very long name that fills all'],
  [['A', 'B'], 'A / B'],
  [['A long name', 'and another'], '… / and another'],
  [['A', 'B', 'C', 'D'], 'A / … / D'],
  [['A long name', 'B', 'and another'], '… / and another'],
])('%j shows as %j', async (labels, row) => {
  await show(crumbs(...labels))
  expect(rowText()).toBe(row)
})

it('is measured anew when the names come later than the page', async () => {
  await show()
  expect(document.querySelector('ion-spinner')).not.toBeNull()
  await show([{}, {}])
  expect(rowText()).toBe('')
  await show(crumbs('A long name', 'and another'))
  expect(rowText()).toBe('… / and another')
})

it('opens the whole path by "…", until anything else is touched', async () => {
  const store = await show(crumbs('A', 'B', 'C'))
  const isOpen = () => document.querySelector('.NavigationBreadcrumb__dropdown_show') !== null
  const toggle = () => click('.NavigationBreadcrumb__ellipsis')
  await toggle()
  expect(isOpen()).toBe(true)
  expect(find('.NavigationBreadcrumb__dropdown').textContent).toBe('ProjectAProjectBProjectC')
  await toggle()
  expect(isOpen()).toBe(false)
  for (const leave of [
    () => send(document.body, new Event('touchend')),
    () => press(document.body, 'Escape'),
    () => click('.NavigationBreadcrumb__dropdown__link'),
  ]) {
    await toggle()
    await send(find('.NavigationBreadcrumb__dropdown__link'), new Event('touchend'))
    expect(isOpen()).toBe(true)
    await leave()
    expect(isOpen()).toBe(false)
  }
  expect(store.actions).toEqual([stateGo('app.projects.tasks')])
})
