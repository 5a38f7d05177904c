/*
 * Takes one record after another through the same conflict: a member has it open in a dialog while
 * a colleague, played by direct writes to the server, changes it too. The table of cases says how
 * to reach each record, which field both change and which only the colleague does. The walk then
 * expects the dialog to follow the colleague until something is typed, to ask on saving, and to
 * ask again if the colleague has changed the field once more. At the end the server must hold the
 * member's field and the colleague's other one.
 */
import type { Locator, Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, chooseEntry, ORGANIZATION, press } from './steps'

/**
 * The collection and the name together lead to the record's id on the server, from which the paths
 * for reading and writing are made.
 */
interface Case {
  collection: string
  /** The name of the record. */
  name: string
  /** Where it is edited, in place of the page that the former case has ended on. */
  route?(id: string, server: TestServer): string
  /** Leads from there to its fields. */
  edit(page: Page): Promise<unknown>
  /** The name of a field that both members change, and its place on the screen. */
  field: string
  /**
   * Has to lead to one input, because its value is read and filled in, and its disappearance shows
   * that the dialog has closed.
   */
  find(page: Page): Locator
  /** Another field, which only the colleague changes. */
  other: string
}

const PROJECT = 'Mast strengthening 2026'

const card = (page: Page, name: string) => page.locator('.card:visible', { hasText: name }).first()
const rowOf = (page: Page, name: string) => page.locator('.item:visible', { hasText: name }).first()
/**
 * Where several are open, the last one in the document is taken.
 */
const dialog = (page: Page) => page.locator('.Modal, form-dialog').last()
const findByLabel = (label: string) => (page: Page) => dialog(page).getByLabel(label)
const findDescription = findByLabel('Description')
const pressEdit = (page: Page) => press(page, 'Edit')

/** Of a task whose page is open. */
const openSchedule = (page: Page) => page.locator('.fact:visible').first().click()

/**
 * The order counts. A case without a route goes on from where the former one ended: the project is
 * reached from the list of organizations, the asset from the page of data tags. The organization
 * and the project are chosen in the second case alone, and later routes build on that.
 */
const CASES: Case[] = [
  {
    collection: 'organizations',
    name: ORGANIZATION,
    async edit(page) {
      await card(page, ORGANIZATION).getByTitle('Options').click()
      await chooseEntry(page, 'Edit Organization')
    },
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'projects',
    name: PROJECT,
    // The organization's card is found by its name, which the former case has changed and must
    // have put back by now.
    async edit(page) {
      await chooseCard(page, ORGANIZATION)
      await card(page, PROJECT).getByTitle('Options').click()
      await chooseEntry(page, 'Tasks')
      await pressEdit(page)
    },
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'tasks',
    name: 'Book the crane for Scar Top',
    route: (id) => `/app/projects/tasks/${id}/requirements`,
    edit: pressEdit,
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'tasks',
    name: 'Photograph all four faces from the ground',
    route: (id) => `/app/projects/asset-tasks/${id}/requirements`,
    edit: pressEdit,
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'file-requirements',
    name: 'Faces of the mast',
    route: (id) => `/app/projects/tasks/requirements/${id}/files`,
    edit: pressEdit,
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'milestones',
    name: 'Before the first climb',
    // The id plays no part in this address; the milestone is looked up by its name among the
    // tasks.
    route: () => '/app/projects/tasks',
    async edit(page) {
      await page
        .locator('.MilestoneItem', { hasText: 'Before the first climb' })
        .getByTitle('Options')
        .click()
      await chooseEntry(page, 'Edit Milestone')
    },
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'form-requirements',
    name: 'What came with the lorry',
    // The same kind of address as for files, but with "form" at its end, and the dialog opens from
    // another button.
    route: (id) => `/app/projects/tasks/requirements/${id}/form`,
    edit: (page) => page.locator('.detail-edit:visible').click(),
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'file-requirements',
    name: 'Bundle labels',
    route: (id) => `/app/projects/tasks/requirements/${id}/files`,
    edit: pressEdit,
    field: 'maximumFileCount',
    find: findByLabel('Maximum files'),
    other: 'name',
  },
  {
    collection: 'personnel',
    name: 'Dilwyn Pugh',
    route: (id) => `/app/personnel/personnel-detail/${id}`,
    edit: pressEdit,
    field: 'role',
    find: (page) => page.getByPlaceholder('Role'),
    other: 'phone',
  },
  {
    collection: 'teams',
    name: 'North crew',
    route: (id) => `/app/personnel/teams-detail/${id}`,
    edit: pressEdit,
    field: 'name',
    find: (page) => page.getByPlaceholder('Enter a name'),
    other: 'description',
  },
  {
    collection: 'team-types',
    name: 'Crew',
    route: () => '/app/personnel/manage-team-types',
    edit: (page) => rowOf(page, 'Crew').getByTitle('Edit').click(),
    field: 'description',
    find: findByLabel('Team Description'),
    other: 'namePlural',
  },
  {
    collection: 'data-tags',
    name: 'Power supply',
    // The address names the asset that the tag is listed for, not the tag, so the id has to be
    // asked of the server.
    route: (_id, server) =>
      `/app/assets/data-tags/manage/assets/${server.idOf('assets', 'Settle exchange roof')}`,
    edit: (page) => rowOf(page, 'Power supply').getByTitle('Edit').click(),
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'assets',
    name: 'Settle exchange roof',
    // Leaves the page of data tags for the list of assets, and opens the asset from its card.
    async edit(page) {
      await page.getByTitle('Assets').click()
      await page
        .locator('.AssetCard', { hasText: 'Settle exchange roof' })
        .getByText('Overview')
        .first()
        .click()
      await pressEdit(page)
    },
    field: 'identifier',
    find: findByLabel('ID Code'),
    other: 'name',
  },
  {
    collection: 'asset-tasks',
    name: 'Photograph the light after dark',
    route: (id) => `/app/assets/tasks/${id}/requirements`,
    edit: pressEdit,
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'asset-tasks',
    name: 'Photograph the light after dark',
    // The same record as in the case before, by another dialog. Its description now plays the part
    // of the other field. That case has left "51" in it, so "51" is what gets put back at the end
    // here.
    route: (id) => `/app/assets/tasks/${id}/requirements`,
    edit: openSchedule,
    field: 'duration',
    find: findByLabel('Duration'),
    other: 'description',
  },
  {
    collection: 'asset-file-requirements',
    name: 'Light after dark',
    route: (id) => `/app/assets/tasks/requirements/${id}/files`,
    edit: pressEdit,
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'asset-form-requirements',
    name: 'First look at the mast',
    route: (id) => `/app/assets/tasks/requirements/${id}/form`,
    edit: (page) => page.locator('.detail-edit:visible').click(),
    field: 'description',
    find: findDescription,
    other: 'name',
  },
  {
    collection: 'organization-invites',
    name: 'Ewan Ross',
    route: () => '/app/personnel/manage-members',
    edit: (page) => rowOf(page, 'Ewan Ross').getByTitle('Edit').click(),
    field: 'inviteeName',
    find: (page) => page.getByPlaceholder('Address to'),
    other: 'inviteeEmail',
  },
  {
    collection: 'personnel',
    name: 'Ines Okafor',
    // The record of the member who is logged in, edited from the menu and not from a page of its
    // own.
    route: () => '/app/organizations',
    edit: (page) => page.getByTitle('Show context menu').click(),
    field: 'firstName',
    find: findByLabel('First Name'),
    other: 'lastName',
  },
]

/** Numbers fit every field, and differ from what the samples have. So many minutes are no hour. */
const [EARLY, MINE, THEIRS, LATEST] = ['50', '51', '52', '53']
/**
 * One text for the other field of each case, be it a name, a phone number or inviteeEmail; it has
 * the form of an email address.
 */
const OTHER = 'ada.field@example.com'

/** Whatever two members make of one record, neither undoes unseen what the other has saved. */
export const editTogether: Journey = {
  name: 'Edit the same records as a colleague',
  async walk({ page, open, server }) {
    await open('/app/organizations')
    await logIn(page)
    for (const { collection, name, route, edit, field, find, other } of CASES) {
      // The id is looked up while the record still has the name that the case gives.
      const id = server.idOf(collection, name)
      const path = `${collection}/${id}`
      // Kept for the end of the round, since later cases may look for the record by this very
      // field.
      const former = server.read(`${path}/${other}`)
      if (route) {
        // The former page would be in sight for a moment, with buttons of the same names.
        await page.goto('about:blank')
        await open(route(id, server))
      }
      // The colleague's value takes the type that the server holds: for a number "52" is written
      // as 52, for a text or a field not yet there it stays "52".
      const isNumber = typeof server.read(`${path}/${field}`) === 'number'
      /** As a colleague does. */
      const change = (text: string, more = {}) =>
        server.write({
          [`${path}/${field}`]: isNumber ? Number(text) : text,
          [`${collection}-meta/${id}/channels/data`]: text,
          ...more,
        })
      // The dialog has to be open before the colleague's first change, so that its field must
      // follow a record that changes under it.
      await edit(page)
      await find(page).waitFor()
      change(EARLY)
      await expectSoon(
        async () => (await find(page).inputValue()) === EARLY,
        `what was changed of ${name} before anything was typed`,
      )
      // From here on the field is the member's: what the colleague writes later may not replace it
      // unasked.
      await find(page).fill(MINE)
      // The delay is set up before the colleague's next change and the Save that follows, so that
      // both fall into the time when answers for this record are slow.
      server.addFault({ path: `/api/${collection}/${id}`, delay: 500, times: 3 })
      // Writes both fields at once. Only the first of them clashes with what the member typed; the
      // other has to come through although the dialog still holds its older value.
      change(THEIRS, { [`${path}/${other}`]: OTHER })
      await press(page, 'Save')
      // The member's value is looked for within the question that shows the colleague's, so a
      // question about an older value cannot be mistaken for the newer one.
      const choice = (theirs: string) =>
        page.locator('.Conflict', { hasText: theirs }).getByText(MINE)
      await choice(THEIRS).waitFor()
      // The colleague changes the field once more while the question about 52 is still open. An
      // answer to that question says nothing about 53.
      change(LATEST)
      // First 51 is chosen against 52 and saved, which must bring up the question about 53; then
      // 51 is chosen against that and saved for good.
      for (const theirs of [THEIRS, LATEST]) {
        await choice(theirs).click()
        await press(page, 'Save')
      }
      // The stored value may be a number, hence the comparison as text: 51 becomes "51".
      await expectSoon(
        () =>
          String(server.read(`${path}/${field}`)) === MINE &&
          server.read(`${path}/${other}`) === OTHER,
        `what both have made of ${name}`,
      )
      // The next case must not start with this dialog still open, nor should the value put back
      // below reach it.
      await find(page).waitFor({ state: 'detached' })
      // Only the other field is put back; the one that both changed stays at 51. A case that
      // changes a name this way, as that of the team does, therefore has to be the last to look
      // for it. Where there was no value before, null removes the colleague's.
      server.write({ [`${path}/${other}`]: former ?? null })
    }
  },
}
