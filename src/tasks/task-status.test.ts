import { expect, it } from 'vitest'
import { getStatusIcon } from './status-icons'
import { getAssetStatusPermission, getStatusPermission } from './task-status'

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

it('has no icon for no status, and none for what is not one', () => {
  expect(getStatusIcon('')).toBe('')
  for (const name of ['past_due', 'constructor'])
    expect(() => getStatusIcon(name)).toThrow(`expects a valid status and received ${name}`)
})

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
