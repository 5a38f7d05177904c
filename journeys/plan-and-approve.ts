/*
 * Takes two tasks from planning to approval with two members in two browsers, and checks that what
 * one does shows up in the other's open page. The first page adds a milestone and two tasks; the
 * second finds them in the list it already has open and submits one of them. After the approval,
 * the journey compares both screens and then reads the stored records from the server. Each wait
 * for a status or a task on the far side is also what keeps the two browsers in step.
 */
import type { Page } from 'playwright-core'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, hasStatus, ORGANIZATION, press, setStatus, taskOf } from './steps'

const MILESTONE = 'Night shift'
const CLEAN = 'Clean the lantern glass'
const MEASURE = 'Measure the light at sea'
const JONAH = 'Jonah Whitfield'

/**
 * The last step differs between the two browsers, so the caller passes it in as `open`. Both cards
 * and the "Assets" heading come first, so the project is chosen before the task list is asked for.
 */
const openTasks = async (page: Page, open: () => Promise<unknown>) => {
  await chooseCard(page, ORGANIZATION)
  await chooseCard(page, 'Coast lights to LED')
  await page.locator('.AppNavigation__heading:visible', { hasText: 'Assets' }).waitFor()
  await open()
  await page.locator('.MilestoneItem').first().waitFor()
}

/** Adds a task from the bar of its milestone. */
const plan = async (page: Page, name: string, person: string) => {
  await page
    .locator('.MilestoneItem', { hasText: MILESTONE })
    .getByRole('button', { name: 'Add task' })
    .click()
  const dialog = page.locator('form-dialog')
  await dialog.getByPlaceholder('Name').fill(name)
  await dialog.locator('assignee-field').getByText('Unassigned').click()
  const choice = page.getByRole('dialog', { name: 'Select Personnel' })
  await choice.locator('.PeopleItem, .SimplePeopleItem', { hasText: person }).click()
  await press(page, 'Save')
  await taskOf(page, name).waitFor()
}

/** A foreman and a rigger, each in a browser of their own that is never loaded anew. */
export const planAndApprove: Journey = {
  name: 'Plan two tasks, have one submitted, and approve it',
  async walk({ page, open, openElsewhere, server }) {
    await open('/app/organizations')
    await logIn(page)
    await openTasks(page, () => open('/app/projects/tasks'))
    const elsewhere = await openElsewhere('/app/organizations')
    await logIn(elsewhere, 'jonah.whitfield@example.com')
    // Goes to the address the first page ended up at, so both look at the same list.
    await openTasks(elsewhere, () => elsewhere.goto(page.url()))

    await press(page, 'Add milestone')
    await page.getByLabel('Name').fill(MILESTONE)
    await page.keyboard.press('Enter')
    await plan(page, CLEAN, JONAH)
    await plan(page, MEASURE, 'Priya Nair')

    // `MEASURE` was added last, so once it is here the list has taken in the additions made since
    // this page was opened.
    await taskOf(elsewhere, MEASURE).waitFor()
    await setStatus(elsewhere, taskOf(elsewhere, CLEAN), 'Submitted')
    await hasStatus(taskOf(page, CLEAN), 'Submitted')
    await setStatus(page, taskOf(page, CLEAN), 'Approved')
    await hasStatus(taskOf(elsewhere, CLEAN), 'Approved')
    // The second task is the control: approving one must leave the other's status alone.
    await hasStatus(taskOf(elsewhere, MEASURE), 'Pending')

    // The task holds its assignee and milestone by id, so the name is read from the personnel
    // record and the milestone's id is compared with the one the server knows under `MILESTONE`.
    const { assignedTo, milestone } = server.read(`tasks/${server.idOf('tasks', CLEAN)}`) as {
      assignedTo: { id: string }
      milestone: { id: string }
    }
    expectSeen(
      server.read(`personnel/${assignedTo.id}/name`) === JONAH &&
        milestone.id === server.idOf('milestones', MILESTONE),
      'the task with Jonah and under its milestone, also on the server',
    )
  },
}
