import { of } from 'rxjs'
import { describe, expect, it, vi } from 'vitest'
import { startLegacy, until } from '~/core-components/test-legacy'
import { provideCurrentOrganization } from '~/core-utilities/current-organization'
import { selectorsModule } from '.'

const live = <Item>(items: Item[]) => {
  // The items go under their indexes, so `['a', 'b']` becomes `{ 0: 'a', 1: 'b' }`.
  const list = Object.fromEntries(items.entries())
  const members = {
    $toObservable: () => of(list),
    $size: () => items.length,
    $told: async () => list,
  }
  // `defineProperty` makes these members non-enumerable, so that `Object.keys` sees the items
  // alone.
  for (const [name, value] of Object.entries(members)) Object.defineProperty(list, name, { value })
  return list
}

describe('the picker of any list', () => {
  const open = (names: string[], currentFilter: string | null = null, isLive = true) => {
    const { get, scope } = startLegacy([selectorsModule])
    const items = names.map((name) => ({ getTitle: () => name }))
    const list = isLive ? live(items) : items
    // The locals stand in for what the dialog would inject. `toString` is the name of the method
    // that gives an item's text, here `getTitle`.
    get('$controller')('SelectController', {
      $scope: scope,
      $modal: {},
      header: 'default.selector.header',
      toString: 'getTitle',
      currentValue: null,
      currentFilter,
      loadList: () => list,
    })
    const { selector, filterChanged } = scope as never as {
      selector: { filteredList: { getTitle(): string }[]; loadingMode: number }
      filterChanged(text: string): void
    }
    // The list arrives through streams, so each attempt runs a digest and compares anew until the
    // titles match.
    const shows = (expected: string[]) =>
      until(() => {
        scope.$apply()
        expect(selector.filteredList.map((item) => item.getTitle())).toEqual(expected)
      })
    return { selector, filterChanged, shows }
  }

  // Numbers count as numbers, which puts 'Site 2' before 'site 10', and the small letter makes no
  // difference to the order.
  it('sorts as people count, and finds a text anywhere and in any case', async () => {
    const { selector, filterChanged, shows } = open(['Site 2', 'site 10', 'Site 1'])
    await shows(['Site 1', 'Site 2', 'site 10'])
    expect(selector.loadingMode).toBe(1)
    filterChanged('SITE 1')
    await shows(['Site 1', 'site 10'])
  })

  it('starts with the text that it is given', () => open(['Mast', 'Roof'], 'oo').shows(['Roof']))

  it('shows a list that is not live as it is', async () => {
    // The filter 'x' matches neither entry and the order is not alphabetical, yet both stay as
    // given.
    const { selector, shows } = open(['b', 'a'], 'x', false)
    await shows(['b', 'a'])
    expect(selector.loadingMode).toBe(1)
  })

  it('tells of an empty list', async () => {
    const { selector, shows } = open([])
    await until(() => expect(selector.loadingMode).toBe(2))
    await shows([])
  })
})

describe('the pickers of people', () => {
  const selectPeople = vi.fn()
  const ORGANIZATION = { id: 'o1', collection: 'organizations' }
  const PROJECT = { id: 'p1', collection: 'projects' }
  const getTarget = vi.fn()
  const { get, scope } = startLegacy([selectorsModule], {
    $modal: {} as never,
    $permissions: { getTargetForTaskId: getTarget } as never,
    selectPeople,
  })
  const $q = get('$q')
  const selectors = get('selectorsService')
  // Looks like an entity instance: its id and collection are read from `$id` and `$class`, its
  // name from `toString`.
  const person = {
    $id: 'm1',
    $class: { COLLECTION: 'personnel' },
    toString: () => 'Maria',
    aliasFor: { id: 'u1', collection: 'personnel' },
  }

  const pick = async (selection: object) => {
    const picked = vi.fn()
    // One spy takes both outcomes, so the value returned may be a choice or the reason of a
    // rejection.
    selectors.selectPersonnelRedux(selection).then(picked, picked)
    await until(() => {
      scope.$apply()
      expect(picked).toHaveBeenCalled()
    })
    return picked.mock.lastCall?.[0]
  }

  it('offer the people who see the item, and give a plain record', async () => {
    const target = { id: 't1', collection: 'tasks' }
    getTarget.mockReturnValue($q.resolve(PROJECT))
    selectPeople.mockReturnValue($q.resolve(person))
    expect(await pick({ target, overrideOrg: 'o2' })).toEqual({
      id: 'm1',
      collection: 'personnel',
      name: 'Maria',
      aliasFor: person.aliasFor,
    })
    // The task has led to its project by way of `$permissions`, and `overrideOrg` has become the
    // parent of the people offered.
    expect(selectPeople.mock.lastCall?.[0]).toMatchObject({ parentId: 'o2', target: PROJECT })

    // When the item's people are those of an organization, no target is passed on. The dialog
    // resolves without a person here, which the service turns into a rejection with null.
    getTarget.mockReturnValue($q.resolve(ORGANIZATION))
    selectPeople.mockReturnValue($q.resolve())
    expect(await pick({ target, overrideOrg: 'o2', exclusions: { teams: true } })).toBeNull()
    expect(selectPeople.mock.lastCall?.[0]).toMatchObject({
      target: null,
      filterOptions: { includeTeams: false, includeNonUsers: true },
    })
  })

  // Null as the reason means that nobody was chosen, and legacy screens get it as a value. Any
  // other reason stays a rejection, so `picked` is not called at all.
  it.each([
    ['nobody', null, [null]],
    ['no choice', undefined, []],
  ])('tell legacy screens of %s', async (_name, reason, expected) => {
    // `selectPersonnel` names no organization, so the id of the current one, 'o1', is used.
    provideCurrentOrganization(() => ORGANIZATION)
    selectPeople.mockReturnValue($q.reject(reason))
    const [picked, refused] = [vi.fn(), vi.fn()]
    selectors.selectPersonnel(person, null, 'Nobody', { nonUsers: true }).then(picked, refused)
    scope.$apply()
    expect(selectPeople.mock.lastCall?.[0]).toMatchObject({
      parentId: 'o1',
      selected: { id: 'm1' },
      nullLabel: 'Nobody',
      filterOptions: { includeNonUsers: false },
    })
    expect(picked.mock.calls.flat()).toEqual(expected)
  })

  // Nothing has registered `formPicker`, so the promise rejects with an error before `$modal` is
  // touched.
  it('are missing until their feature brings them', () => {
    const failed = vi.fn()
    selectors.selectForm().catch(failed)
    scope.$apply()
    expect(failed).toHaveBeenCalledWith(expect.objectContaining({ message: expect.any(String) }))
  })
})
