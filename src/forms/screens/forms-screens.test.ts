/*
 * Runs the list page and the form picker against a sample app, with real stores, domains and
 * filters but mocked popups, menus and modals. The controllers are built by hand, so their
 * arguments must follow the constructors' order. One app serves all the tests, which is why each
 * of them destroys its scope and restores what it spied on.
 */
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { organizationReduxItem } from '~/app/model/live-items'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { buildBaseFilterMixin } from '~/core-components/searching/filtering'
import { eventually } from '~/domain/realtime/test-client'
import { buildFormSelectorFilterMixin } from '~/forms/selector/form-selector-filter'
import { FormSelectorPanelController } from '~/forms/selector/form-selector-panel-controller'
import { FormListController } from './form-list-controller'
import { buildFormListFilter } from './form-list-filter'

/**
 * Only what the filters need is registered here; the controllers get the rest as arguments.
 */
const module = angular
  .module('test.forms', [])
  .value('$state', { current: { name: 'test' } })
  .factory('BaseFilterMixin', buildBaseFilterMixin)
  .factory('FormListFilter', buildFormListFilter)
  .factory('FormSelectorFilterMixin', buildFormSelectorFilterMixin).name

let app: SampleApp
let organizationId: string
const confirm = vi.fn()
const show = vi.fn()
const hide = vi.fn()

/**
 * A list that is not there yet counts as empty, so a check that is repeated until it holds fails
 * softly instead of throwing.
 */
const titles = ({ filteredList = [] }: { filteredList?: readonly { title?: string | null }[] }) =>
  filteredList.map(({ title }) => title)

// The organization must be in the store before a controller is built: the picker reads it once, in
// its constructor. The returned function is run by Vitest as the teardown.
beforeAll(async () => {
  app = await startSampleApp('admin', module)
  organizationId = app.idOf('organizations', 'Calder Valley Field Services')
  const { initItem } = organizationReduxItem.actions
  app.get('$ngRedux').dispatch(initItem({ id: organizationId }, { id: organizationId }))
  return app.stop
})
beforeEach(() => {
  // The reset also takes away implementations, so show needs its promise again: the controller
  // calls catch on what it returns.
  vi.resetAllMocks()
  show.mockImplementation(async () => null)
})

const openList = (canEdit = true) => {
  const scope = app.get('$rootScope').$new()
  const page = new FormListController(
    scope,
    app.get('$ngRedux'),
    {
      // Stands in for the permission lookup and sets the answer at once, so a menu can be opened
      // without waiting.
      bindOrg: (_: object, page: object) => Object.assign(page, { permissions: { canEdit } }),
    } as never,
    { confirm } as never,
    { show } as never,
    app.get('FormListFilter'),
    app.get('OrganizationDomain'),
  )
  return { scope, page }
}

it('the forms stand by title, and are found by it', async () => {
  const { scope, page } = openList()
  const beginningWithD = () => titles(page).filter((title) => title?.startsWith('D'))
  await eventually(() => expect(beginningWithD()).toEqual(['Daily site diary', 'Delivery note']))
  // The controller has no such method: the filter puts it on the scope, where the page's search
  // field finds it.
  const { filterChanged } = scope as never as { filterChanged(text: string): void }
  filterChanged('REPORT')
  await eventually(() => expect(titles(page)).toEqual(['Near miss report']))
  scope.$destroy()
})

it('a tap opens one menu, and a deletion asks with the title as it was typed', async () => {
  const { scope, page } = openList()
  // Keeps the actions from the store, so that nothing is really deleted or changed in the sample
  // data.
  const dispatch = vi.spyOn(app.get('$ngRedux'), 'dispatch').mockReturnValue(null as never)
  const form = { $id: 'f1', title: '<b>{{7*7}}</b>' } as never
  page.onClickItem(form)
  // Follows within the 300 ms pause, so it must not open a second menu.
  page.onClickItem(form)
  expect(show).toHaveBeenCalledOnce()
  expect(show.mock.lastCall?.[0].titleMessageParams).toEqual({ name: '<b>{{7*7}}</b>' })

  confirm.mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  const first = page.remove(form)
  // The first question has no answer yet, so this call is refused and uses up neither of the two
  // prepared answers.
  expect(page.remove(form)).toBeUndefined()
  await first
  expect(dispatch).not.toHaveBeenCalled()
  await page.remove(form)
  // Angle brackets are turned into entities, while the curly braces stay as typed.
  expect(confirm.mock.lastCall?.[0].template).toContain('<b>&lt;b&gt;{{7*7}}&lt;/b&gt;</b>?')
  expect(dispatch.mock.lastCall?.[0]).toMatchObject({
    payload: { id: 'f1', label: '<b>{{7*7}}</b>' },
    meta: { parentId: organizationId },
  })
  dispatch.mockRestore()
  scope.$destroy()
})

it.each([
  [
    true,
    ['forms.context.export.reqs.label', 'forms.context.edit.label', 'forms.context.delete.label'],
  ],
  [false, ['forms.context.export.reqs.label']],
])('the menu has what a member may do, where they may edit: %s', (canEdit, entries) => {
  const { scope, page } = openList(canEdit)
  page.onClickItem({ $id: 'f1', title: 'Diary' } as never)
  const [{ actions }] = show.mock.lastCall ?? []
  expect(actions.map(({ messageId }: { messageId: string }) => messageId)).toEqual(entries)
  scope.$destroy()
})

// The picker starts with the search text 'note', and its list holds mere entries. Choosing one
// must load the form and hand that over.
it('a choice of forms gives the whole form', async () => {
  const scope = app.get('$rootScope').$new()
  const panel = new FormSelectorPanelController(
    scope,
    { hide } as never,
    app.get('$ngRedux'),
    app.get('FormDomain'),
    app.get('FormSelectorFilterMixin'),
    app.get('OrganizationDomain'),
    null,
    'note',
  )
  await eventually(() => expect(titles(panel)).toEqual(['Delivery note']))
  await panel.onSelect(panel.filteredList?.[0] as { $id: string })
  // The form's own string conversion gives its title, which a plain entry would not do.
  expect(String(hide.mock.lastCall?.[0])).toBe('Delivery note')
  await panel.onSelect({ $id: 'gone' })
  // Still the one call from before: an id without a form leaves the picker open.
  expect(hide).toHaveBeenCalledOnce()
  scope.$destroy()
})
