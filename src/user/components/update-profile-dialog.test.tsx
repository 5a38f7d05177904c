/*
 * Draws the profile dialog against a test store and walks one form through its life: saves that
 * must send nothing, one that sends a single changed name, then two kinds of failure. The steps
 * build on each other, since later draws reuse the same page and what was typed before has to
 * survive them.
 */
import { of } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { click, find, openPage, pass, type } from '~/core-components/test-components'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { profileModal } from '~/user/store/update-profile'
import { UserProfile } from './update-profile-dialog'

const { draw } = openPage()

const person = {
  firstName: 'Ann',
  lastName: 'Lee',
  name: 'Ann Lee',
  getAvatarInitials: () => 'AL',
  getAvatarColor: () => '#000',
  getAvatarFontColor: () => '#fff',
  // The arrow function puts off reading person until it is called, when the constant has its
  // value.
  $observe: () => of(person),
  $class: { $$services: { connection: { online: false } } },
}

it('sends the names that have changed, and none that is empty', async () => {
  provideSignedInUserId(() => 'u1')
  const model = { user: { email: 'ann@example.com' }, userProfile: person }
  const store = buildTestStore(() => ({ model, userProfile: { isShowingModal: true } }), [])
  const onClose = vi.fn()
  const { actions } = profileModal
  const props = { actions, isFetching: false, err: null, onClose } as never as Parameters<
    typeof UserProfile
  >[0]
  const show = (changes = {}) =>
    draw(
      <StoreProvider store={store as never}>
        <UserProfile {...props} {...changes} />
      </StoreProvider>,
    )
  const press = () => click('.FormModal__saveButton')
  // Counts from 1, as nth-child does: 1 is the first name and 2 the last name, in the order of the
  // dialog's fields.
  const input = (index: number) => `form > :nth-child(${index}) input`

  await show()
  await press()
  await type(input(1), '   ')
  await type(input(2), 'Low')
  await press()
  await pass(300)
  expect(store.actions).toEqual([])

  // Puts back the stored first name, so it no longer counts as a change and the body holds
  // lastName alone.
  await type(input(1), 'Ann')
  await press()
  expect(store.actions).toMatchObject([
    {
      type: '@@updateProfile/SEND_REQUEST',
      payload: { body: { lastName: 'Low' }, data: { id: 'u1' } },
    },
  ])

  await show({ err: { status: 403, response: null } })
  await pass(300)
  expect(find('[role=alert]').textContent).toBe('You do not have permission to do this')
  expect(find(input(2))).toHaveProperty('value', 'Low')

  const fieldErrors = [{ field: 'lastName', code: 'default.blank.message' }]
  await show({ err: { status: 400, response: { fieldErrors } } })
  await pass(300)
  expect(find(input(2)).getAttribute('aria-invalid')).toBe('true')
})
