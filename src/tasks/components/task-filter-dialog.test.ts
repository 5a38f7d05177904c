/*
 * Drives the real controller and template together, by pressing checkboxes found by their text and
 * reading what the dialog hands back on submit. Each opening clears the document body and makes a
 * new controller on the shared scope. The answer is taken from the latest call of the mocked hide
 * function, so it belongs to the dialog submitted last.
 */
import { expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { defaultFilterOptions, type TaskFilter } from '~/tasks/store/task-filter'
import { TaskFilterDialogController } from './task-filter-dialog-controller'
import { taskFilterTemplate } from './task-filter-template'

provideSignedInUserId(() => 'user')

const hide = vi.fn()
const orgProfile = { $id: 'profile', $getTeamsRelations: () => ({ crew: true }) }
const { get, draw, scope } = startLegacy([])

async function open(filterOptions = defaultFilterOptions) {
  document.body.replaceChildren()
  const dialog = get('$controller')(TaskFilterDialogController, {
    $scope: scope,
    $modal: { hide },
    $ngRedux: { getState: () => ({ model: { orgProfile } }) },
    defaultFilterOptions,
    defaultSortOptions: undefined,
    filterOptions,
    sortOptions: undefined,
  })
  const page = draw(taskFilterTemplate)
  const boxes = [...page.querySelectorAll<HTMLInputElement>('label input')]
  // The text has to match the whole trimmed label. An unknown text finds no box, and the press
  // then fails with a TypeError.
  const boxOf = (text: string) =>
    boxes.find((box) => box.closest('label')?.textContent?.trim() === text) as HTMLInputElement
  return {
    press: (...texts: string[]) => {
      for (const text of texts) boxOf(text).click()
    },
    ticked: (...texts: string[]) => texts.map((text) => boxOf(text).checked),
    submit: (): TaskFilter => {
      dialog.submitData()
      return hide.mock.lastCall?.[0].filterOptions
    },
  }
}

// The defaults are spread with an extra milestone entry, which has to survive the submit although
// no checkbox stands for it.
it('gives back what it got while nothing is changed, folded milestones too', async () => {
  const filterOptions = { ...defaultFilterOptions, milestone: { id: { m1: true } } }
  expect((await open(filterOptions)).submit()).toEqual(filterOptions)
})

it('asks either for what is one’s own or for what others have', async () => {
  const first = await open()
  first.press('To me', 'To my teams')
  expect(first.ticked('To me', 'To my teams', 'To no one', 'To anyone', 'All')).toEqual([
    true,
    true,
    false,
    false,
    false,
  ])
  const filterOptions = first.submit()
  expect(filterOptions).toMatchObject({
    user: { assignedToUser: true, assignedToTeam: true, assignedToAny: false },
    own: { people: ['user', 'profile'], teams: ['crew'] },
  })

  // Reopening with the former answer starts with two own choices on. Pressing "To no one" clears
  // them both, yet leaves "To anyone" off.
  const again = await open(filterOptions)
  again.press('To no one')
  expect(again.ticked('To me', 'To my teams', 'To no one', 'To anyone')).toEqual([
    false,
    false,
    true,
    false,
  ])
  // The first press turns "To no one" off, and the second leaves no own choice, which turns both
  // others on again and drops the ids.
  again.press('To me', 'To me')
  expect(again.submit()).toEqual(defaultFilterOptions)
})
