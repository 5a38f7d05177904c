/*
 * Tests the two invitation dialogs, the one for a single person and the one for a CSV file, by
 * constructing their controllers directly and running them against a test server. The server and
 * its data are started once and shared, so what one test writes is still there for the next. Only
 * the modal, the toast and the popup are mocks, and the assertions compare what these were told
 * with the records and letters that the server holds.
 */
import { of } from 'rxjs'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { eventually } from '~/domain/realtime/test-client'
import { ViewMode } from '~/state/enums'
import { InvitesCreateController } from './invite-controller'
import { InvitesImportController } from './invite-import-controller'
import type { Invite, Person } from './members'
import { type AdminScreens, startAdminScreens } from './test-screens'

let app: AdminScreens
const hide = vi.fn()
const FORBIDDEN = 'Line 2: You do not have permission to do this'
const services = () =>
  [{ hide, cancel: vi.fn() }, { showI18nMessage: app.showI18nMessage }] as const

beforeAll(async () => {
  // The stop function is returned because vitest runs what a setup hook returns as its teardown.
  app = await startAdminScreens()
  return app.stop
})
// Resets the recorded calls, so that toHaveBeenCalledOnce counts within one test. The void keeps
// the hook from returning a value that might be taken for a teardown.
beforeEach(() => void vi.clearAllMocks())

const open = ({
  person = null,
  invite = null,
}: {
  person?: Person | null
  invite?: Invite | null
}) => {
  const $scope = app.newScope()
  const [$modal, $toast] = services()
  const dialog = new InvitesCreateController(
    $scope,
    $modal as never,
    app.$popup as never,
    $toast as never,
    app.$translate,
    app.get('OrganizationInviteDomain'),
    person,
    invite,
    app.organization,
  )
  return { dialog, $scope }
}

it('invites a contact by what is known of them, and keeps what was entered when that fails', async () => {
  const person = await app.get('PersonDomain').$get(app.idOf('personnel', 'Aiko Tanabe'))
  const { dialog } = open({ person })
  expect(dialog.model).toMatchObject({ inviteeName: 'Aiko Tanabe', inviteeEmail: '' })
  // The contact brings a name but no address, so validation stops this first attempt before
  // anything is sent.
  await expect(dialog.save()).rejects.toMatchObject([{ field: 'inviteeEmail' }])
  dialog.model.inviteeEmail = 'aiko@example.com'
  // This time the form is valid and the server refuses the role, which must leave the dialog open
  // just the same.
  dialog.model.inviteeRole = { id: 'owner', collection: '_roles' }
  await expect(dialog.save()).rejects.toMatchObject({ statusCode: 401 })
  expect(hide).not.toHaveBeenCalled()

  dialog.model.inviteeRole = { id: 'user', collection: '_roles' }
  await dialog.save()
  expect(hide).toHaveBeenCalledOnce()
  expect(app.showI18nMessage.mock.lastCall?.[0].messageParams).toEqual({ recipient: 'Aiko Tanabe' })
  const invites = Object.values(app.server.read('organization-invites') as object)
  // The new invitation points back to the contact from whom it was made.
  expect(invites.map(({ inviteeAlias }) => inviteeAlias)).toContain(person?.$id)
})

it('sends an open invitation again, as it was entered now, in place of a second one', async () => {
  const noor = 'noor.haddad@example.com'
  const id = app.idOf('organization-invites', 'Noor Haddad')
  const role = () => app.server.read(`organization-invites/${id}/inviteeRole/id`)
  const count = () => Object.keys(app.server.read('organization-invites') as object).length
  // Taken beforehand, since earlier tests may have added invitations and letters.
  const [invites, letters] = [count(), app.server.mailTo(noor).length]
  const { dialog } = open({})
  // Written with capitals on purpose: the open invitation has to be found regardless of case.
  dialog.model.inviteeEmail = 'Noor.Haddad@example.com'
  dialog.model.inviteeRole = { id: 'admin', collection: '_roles' }
  // Declines once. The second save gets the mock's usual answer, which lets the resend through.
  app.$popup.confirm.mockResolvedValueOnce(false)
  await expect(dialog.save()).rejects.toBe(EDITING_GOES_ON)
  expect(hide).not.toHaveBeenCalled()
  await dialog.save()
  expect(hide).toHaveBeenCalledOnce()
  expect([count(), app.server.mailTo(noor).length, role()]).toEqual([invites, letters + 1, 'admin'])

  const file = openImport()
  // An empty role in the file leaves admin in place, while a named one replaces it.
  for (const [named, expected] of [
    ['', 'admin'],
    ['Power User', 'power_user'],
  ]) {
    file.csvData = `email,role\n${noor},${named}`
    await file.save()
    expect(role()).toBe(expected)
  }
  file.csvData = `email,role\n${noor},Owner`
  await expect(file.save()).rejects.toEqual([FORBIDDEN])
  expect(role()).toBe('power_user')
  // Still one letter more than at the start: the resend from the dialog sent it, and the imports
  // sent none.
  expect([count(), app.server.mailTo(noor).length]).toEqual([invites, letters + 1])
})

it('undoes what was not saved of an invitation', async () => {
  const [id = ''] = Object.keys(app.server.read('organization-invites') as object)
  const invite = await app.get('OrganizationInviteDomain').$get(id)
  const { $scope, dialog } = open({ invite })
  dialog.model.inviteeName = 'Somebody else'
  // Destroying the scope is how leaving the dialog looks to the controller; the name must then be
  // the old one again.
  $scope.$destroy()
  expect(String(invite)).toBe('Noor Haddad')
  expect(app.showI18nMessage).not.toHaveBeenCalled()
})

it.each(['before', 'while'])(
  'says that an invitation was cancelled %s its changes are saved, and keeps them',
  async (moment) => {
    const [template] = Object.values(app.server.read('organization-invites') as object)
    const inviteId = `invite-cancelled-${moment}`
    // Copies an existing invitation under an id of its own, so that each of the two runs has a
    // pending one to cancel.
    app.server.write({ [`organization-invites/${inviteId}`]: { ...template, status: 'pending' } })
    const invite = await app.get('OrganizationInviteDomain').$get(inviteId)
    const { dialog } = open({ invite })
    dialog.model.inviteeName = 'Somebody else'
    app.server.write({ [`organization-invites/${inviteId}/status`]: 'cancelled' })
    // In the first run the client has already seen the cancellation when it saves; in the second
    // it saves without waiting for it.
    if (moment === 'before') await eventually(() => expect(invite?.status).toBe('cancelled'))
    await expect(dialog.save()).rejects.toBeDefined()
    expect(app.showI18nMessage).toHaveBeenCalledExactlyOnceWith({
      messageId: 'invite.status.cancelled.label',
      type: 'error',
    })
    // The dialog stays open with the typed name, while the server keeps the old one.
    expect([hide.mock.calls.length, dialog.model.inviteeName]).toEqual([0, 'Somebody else'])
    expect(app.server.read(`organization-invites/${inviteId}/inviteeName`)).toBe('Noor Haddad')
  },
)

/** A device that knows one member. */
const openStore = () => {
  // The capital in the address checks that members are matched regardless of case.
  const member = {
    id: 'm1',
    name: 'Dee',
    email: 'Dee@example.com',
    user: { id: 'dee', collection: 'users' },
  }
  const people = {
    init: true,
    mode: ViewMode.SUCCESS,
    hasMore: false,
    parentId: app.organization.$id,
  }
  const state = { personnel: { organizationPeople: { ...people, list: { m1: member } } } }
  // Emits the one state and completes, which is enough for a list that is already loaded.
  return { state$: of(state), getState: () => state, dispatch: vi.fn() }
}

/**
 * The three empty objects take the places of help, download and role labels, which saving does not
 * touch.
 */
const openImport = ($scope = app.newScope()) => {
  const [$modal, $toast] = services()
  return new InvitesImportController(
    $scope,
    $modal as never,
    $toast as never,
    app.$translate,
    {} as never,
    {} as never,
    {} as never,
    openStore() as never,
    app.get('OrganizationInviteDomain'),
    app.organization,
  )
}

it('leaves out members, and names them', async () => {
  const dialog = openImport()
  // The store knows this member as Dee; the message is expected to use the name from the file, Dee
  // Fox.
  dialog.csvData = 'name,email\nDee Fox,dee@example.com\nFay,fay@example.com'
  await dialog.save()
  const letters = ['dee', 'fay'].map((name) => app.server.mailTo(`${name}@example.com`).length)
  expect(letters).toEqual([0, 1])
  expect(app.showI18nMessage).toHaveBeenLastCalledWith({
    messageId: 'invites.import.members.message',
    messageParams: { names: 'Dee Fox' },
    type: 'info',
  })
})

it.each([
  [
    'name\nAda',
    [
      'We did not find the column "email". Please name the columns in the first line: name, email, role',
    ],
  ],
  [
    'Role;E-mail;Email\n;;ada@example.com\n\n;;bob@example\nPower User;;\nking;;eve@example.com',
    [
      'Line 4: "bob@example" is not a valid email address',
      'Line 5: The email address is missing',
      'Line 6: "king" is not a role',
    ],
  ],
  ['email\n"ada@example.com', ['Line 2: Quoted field unterminated']],
])('finds what is wrong with %j', async (text, errors) => {
  const dialog = openImport()
  await dialog.readCsvData(text)
  expect(dialog.errors).toEqual(errors)
  await expect(dialog.save()).rejects.toEqual(errors)
})

it('invites everybody once, however often it has to try', async () => {
  const dialog = openImport()
  // Names cem twice in different case. The first try reaches cem but fails for bea, so the second
  // must write to bea alone.
  const file = (role: string) =>
    `email,role\nbea@example.com,${role}\ncem@example.com,\nCem@example.com,Admin`
  dialog.csvData = file('Owner')
  await expect(dialog.save()).rejects.toEqual([FORBIDDEN])
  dialog.csvData = file('Admin')
  await dialog.save()
  expect(hide).toHaveBeenCalledOnce()
  const letters = ['bea', 'cem'].map((name) => app.server.mailTo(`${name}@example.com`).length)
  expect(letters).toEqual([1, 1])
})

it('invites nobody else once it has been closed', async () => {
  const $scope = app.newScope()
  const dialog = openImport($scope)
  // Long enough that sending is still under way when the scope is destroyed after the first
  // letter.
  const names = Array.from({ length: 400 }, (_, index) => `guest${index}@example.com`)
  dialog.csvData = ['email', ...names].join('\n')
  // Not awaited yet, because the dialog has to be closed while this is running.
  const saving = dialog.save()
  await eventually(() => expect(app.server.mailTo(names[0] ?? '')).toHaveLength(1))
  $scope.$destroy()
  await saving
  expect(app.server.mailTo(names.at(-1) ?? '')).toEqual([])
  // Closing early is neither success nor failure: no second hide and no message.
  expect([hide, app.showI18nMessage].map((mock) => mock.mock.calls.length)).toEqual([0, 0])
})

it('says so when there is nobody to invite', async () => {
  await expect(openImport().save()).rejects.toMatchObject([{ field: 'csvData' }])
  expect(app.showI18nMessage).toHaveBeenCalledWith({
    messageId: 'invites.import.no.data.message',
    type: 'error',
  })
})
