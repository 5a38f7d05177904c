/*
 * Ties the status table to what is shown and asked for: the icon classes of a status, the
 * stylesheet rules that draw it, and the permission needed to set it. The style check runs once
 * for each entry of TASK_STATUSES, so a status added to the table fails here until its rules
 * exist.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { getStatusIcon } from './status-icons'
import {
  getAssetStatusPermission,
  getStatusPermission,
  STATUS_TRAITS,
  TASK_STATUSES,
} from './task-status'

it.each([
  ['approved', 'orlin-complete status-approved', 'status-approved-active'],
  ['complete', 'orlin-complete status-approved', 'status-approved-active'],
  ['pending', 'orlin-pending', 'status-pending-active'],
  ['has_rejection', 'status-rejected', 'status-rejected-active'],
])('the icon of "%s" is another while it is chosen', (status, plain, selected) => {
  expect([getStatusIcon(status), getStatusIcon(status, true)]).toEqual([
    plain,
    `${plain} ${selected}`,
  ])
})

/**
 * The path is relative to the working directory, so the tests must run from the project's root.
 */
const styles = readFileSync('src/app/styles/status-marks.css', 'utf8')

it.each(TASK_STATUSES)('"%s" has a colour and a sign, wherever it shows', (status) => {
  const { selected } = STATUS_TRAITS[status].icon
  const selectors = [`.${status}`, `.${selected}`, `[class*="selector-item-status-${status}"]`]
  // A selector counts only when a comma or " {" follows it, so ".rejected-note {" would not pass
  // for ".rejected".
  const unseen = selectors.filter((it) => ![`${it},`, `${it} {`].some((at) => styles.includes(at)))
  expect(unseen).toEqual([])
})

it('has no icon for no status, and none for what is not one', () => {
  expect(getStatusIcon('')).toBe('')
  // "constructor" is a name that every plain object inherits, so a lookup that did not check for
  // own keys would find something.
  for (const name of ['past_due', 'constructor'])
    expect(() => getStatusIcon(name)).toThrow(`expects a valid status and received ${name}`)
})

// "has_rejection" is a status without setBy and "complete" is not in the table; both end as
// undefined.
it('asks for the right to set a status, which assets have for themselves', () => {
  const statuses = ['submitted', 'approved', 'has_rejection', 'complete']
  expect(statuses.map(getStatusPermission)).toEqual([
    'task_status_submit',
    'task_status_approve',
    undefined,
    undefined,
  ])
  expect(statuses.map(getAssetStatusPermission)).toEqual([
    'asset_task_status_submit',
    'asset_task_status_approve',
    undefined,
    undefined,
  ])
})
