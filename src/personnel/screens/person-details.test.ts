/*
 * Drives the controller directly, without its template, against the sample app and its server.
 * `open` builds a page from real records and a real editor, with spies for permissions, toasts and
 * navigation. Because the app and its records are shared by the tests, a value saved in one is
 * still there in the next, and pages are destroyed after each test to end their subscriptions.
 */
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { InPlaceEditor } from '~/core-components/entry/editor/in-place-editor'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import { hasBegunWork } from '~/core-utilities/begun-work'
import { OFFLINE } from '~/core-utilities/failures'
import { mayLeavePage } from '~/core-utilities/misc/bind-to-exit'
import { eventually } from '~/domain/realtime/test-client'
import { PersonnelDetailController } from './person-details-controller'

type Person = PersonnelDetailController['person']

let app: SampleApp
let organization: string
const bindOrg = vi.fn()
const showI18nMessage = vi.fn()
const showMessageSync = vi.fn()
const go = vi.fn(async () => null)

beforeAll(async () => {
  app = await startSampleApp()
  provideSubscribeOnScope(app.get('$rootScope'))
  organization = app.idOf('organizations', 'Calder Valley Field Services')
  return app.stop
})

const pages: { $destroy(): void }[] = []
afterEach(() => {
  // `splice(0)` empties the list as it hands out the pages. Destroying a scope twice does no harm,
  // so tests may do it themselves first.
  for (const page of pages.splice(0)) page.$destroy()
})

const getContact = () => app.get('PersonDomain').$get(app.idOf('personnel', 'Aiko Tanabe'))

function open(person: Person) {
  // Just this spy is cleared. The later expectation of exactly one `showMessageSync` call
  // therefore relies on no earlier test causing one.
  bindOrg.mockClear()
  const $scope = app.get('$rootScope').$new()
  pages.push($scope)
  const page = new PersonnelDetailController(
    $scope,
    person,
    { getState: () => ({ model: { user: { id: app.userId } } }) } as never,
    { bindOrg } as never,
    { text: (key: string) => key } as never,
    InPlaceEditor,
    { showI18nMessage, showMessageSync } as never,
    { go } as never,
  )
  return { page, $scope }
}

it("lets members edit their own profile, and others by the rights in the person's organization", async () => {
  const { page: own } = open(
    await app.get('PersonDomain').getOrganizationProfile(app.userId, organization),
  )
  expect([own.isUser, own.permissions.canEdit, bindOrg.mock.calls]).toEqual([true, true, []])

  const { page } = open(await getContact())
  expect([page.isUser, page.permissions.canEdit]).toEqual([false, undefined])
  // The first two arguments, the scope and the page, are cut off.
  expect(bindOrg.mock.lastCall?.slice(2)).toEqual([
    { canEdit: 'organization_personnel_edit' },
    { id: organization, collection: 'organizations' },
  ])
})

it('shows the teams by their types', async () => {
  const colleague = await app
    .get('PersonDomain')
    .getOrganizationProfile(app.idOf('personnel', 'Tomas Berg'), organization)
  const { page, $scope } = open(colleague)
  await eventually(() =>
    expect(page.teamGroups.map(({ type, teams }) => `${type}: ${teams}`)).toEqual([
      'Crew: Coast crew,North crew',
      'Inspection team: Height safety',
    ]),
  )
  $scope.$destroy()
})

it('asks before a page is left whose fields hold something new', async () => {
  const person = (await getContact()) as NonNullable<Person>
  const { page, $scope } = open(person)
  // A field that claims to be in edit mode puts the editor in that mode, so that the changed role
  // alone decides whether work has begun.
  const field = { isEditMode: () => true, view() {}, edit() {}, revert() {} }
  page.personnelEditor?.addEditor(field, 'role')
  expect(hasBegunWork()).toBe(false)
  person.role = 'Never saved'
  expect(hasBegunWork()).toBe(true)
  $scope.$destroy()
  expect(hasBegunWork()).toBe(false)
})

it('keeps what is being saved when the page is left, and nothing else that was typed', async () => {
  const person = (await getContact()) as NonNullable<Person>
  const left = open(person)
  person.role = 'Never saved'
  left.$scope.$destroy()
  expect(person.role).toBe('Antenna supplier')

  const saved = open(person)
  person.role = 'Mast supplier'
  // The page is destroyed right after the save has started, while it is still on its way.
  saved.page.personnelEditor?.blockingSave()
  saved.$scope.$destroy()
  // `person.role` is read anew at each try, so this alone would also pass after a revert to
  // 'Antenna supplier'. The literal in the next expectation rules that out.
  await eventually(() => expect(app.server.read(`personnel/${person.$id}/role`)).toBe(person.role))
  await eventually(() => expect([person.role, person.$isDirty()]).toEqual(['Mast supplier', false]))
})

it('leads back to what could not be saved after its page had gone', async () => {
  const person = (await getContact()) as NonNullable<Person>
  // Read from the record, since the test before has saved another role to the shared app.
  const { role } = person
  const left = open(person)
  // Refuses a single save; later ones reach the server again.
  vi.spyOn(person, '$save').mockRejectedValueOnce({ status: 500 })
  person.role = 'Refused'
  // The rejection is expected, and left unhandled it would fail the test run.
  left.page.personnelEditor?.blockingSave()?.then(null, () => {})
  // Runs the exit check while the save is pending. The message appears only if the exit callback
  // has found the editor working.
  mayLeavePage()
  left.$scope.$destroy()
  await eventually(() => expect(showMessageSync).toHaveBeenCalledOnce())
  // The shared record goes back to its former role even though the typed one is kept for a retry.
  await eventually(() => expect(person.role).toBe(role))
  const [, name, , options] = showMessageSync.mock.lastCall ?? []
  expect(name).toBe('Aiko Tanabe')
  // Retrying parks the edits and calls `go`, which is a spy here, so opening the page again by
  // hand takes the place of the navigation.
  options.action.handler()
  expect(go.mock.lastCall?.slice(1, 2)).toEqual([{ personId: person.$id }])
  const again = open(person)
  expect(person.role).toBe('Refused')
  again.$scope.$destroy()
})

it('saves nothing later that was cancelled without a network', async () => {
  const person = (await getContact()) as NonNullable<Person>
  const { page } = open(person)
  const former = app.server.read(`personnel/${person.$id}/role`)
  const offline = vi.spyOn(app.get('FirebaseConnectionService'), 'online', 'get')
  offline.mockReturnValue(false)
  person.role = 'Cancelled'
  await expect(page.personnelEditor?.blockingSave()).rejects.toBe(OFFLINE)
  expect(showI18nMessage).toHaveBeenCalledWith({ messageId: OFFLINE.code, type: 'error' })
  // Cancelled before the connection is back, so the next save, of another field, would reveal a
  // role that had been kept for sending.
  person.$revert()
  offline.mockRestore()
  person.phone = '0151 4711'
  await person.$save()
  expect(app.server.read(`personnel/${person.$id}`)).toMatchObject({
    role: former,
    phone: '0151 4711',
  })
})

it('opens without a person too', () => {
  expect(open(null).page.delegate).toBeNull()
})

it('shows nobody any more once the person has been deleted', async () => {
  const contact = await getContact()
  const { page } = open(contact)
  expect(page.person).toBe(contact)
  // Writing null deletes the record. The page is not in edit mode, so the getter gives null as
  // soon as the deletion arrives.
  app.server.write({ [`personnel/${contact?.$id}`]: null })
  await eventually(() => expect(page.person).toBeNull())
})
