/*
 * Tests what the banner of a task shows for its status, its type and the handlers that its page
 * gives. The helpers read facts and buttons from the page as plain strings, so one expectation
 * covers their text, order and whether they are disabled.
 */
import { expect, it, vi } from 'vitest'
import { click, find, openMeasuredPage, pass } from '~/core-components/test-components'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { openStatuses } from '~/tasks/test-statuses'
import { StatelessStatusSelector } from './status/status-selector'
import { TaskViewBanner } from './task-banner'

vi.mock('~/comments/components/comment-indicator', () => ({ CommentIndicator: () => 'Chat' }))

const { draw, resize } = openMeasuredPage()

/**
 * Months count from 0, so 2 is March. The date is built in local time, which makes the expected
 * 2:30 PM hold in any time zone.
 */
const at = (day: number) => new Date(2026, 2, day, 14, 30).getTime()
/**
 * It has every date at once, so the status alone decides which of them are told. A cancelled task,
 * for instance, does not mention its submittedOn.
 */
const task: TaskRecord = {
  id: 't',
  collection: 'tasks',
  name: 'Pump',
  description: 'Behind the fence',
  scheduled: at(5),
  submittedOn: at(6),
  approvedOn: at(7),
  cancelledOn: at(8),
}

const show = (changes: Partial<TaskRecord> | null, props: object = {}) => {
  StatelessStatusSelector.dependencies = { $translate: { text: (key: string) => key } } as never
  const shown = changes && { ...task, ...changes }
  return draw(
    openStatuses().around(<TaskViewBanner taskType={TaskType.PROJECT} task={shown} {...props} />),
  )
}
const facts = () =>
  [...document.querySelectorAll('.fact')].map((fact) =>
    [...fact.children].map(({ textContent }) => textContent).join(': '),
  )
const buttons = () =>
  [...document.querySelectorAll<HTMLButtonElement>('.action-row button')].map(
    (button) => `${button.lastChild?.textContent}${button.disabled ? ' (disabled)' : ''}`,
  )

const SUBMITTED = 'Submitted: Mar 6, 2026 / 2:30 PM'

it.each([
  ['pending', []],
  ['submitted', [SUBMITTED]],
  ['approved', [SUBMITTED, 'Complete/Approved: Mar 7, 2026 / 2:30 PM']],
  ['cancelled', ['Cancelled: Mar 8, 2026 / 2:30 PM']],
] as const)('a task that is %s tells what has happened to it', async (status, happened) => {
  await show({ status })
  expect(facts()).toEqual(['Scheduled: Mar 5, 2026', ...happened, 'Assigned to: Unassigned'])
})

it('says nothing of a task that is not there yet', async () => {
  await show(null)
  expect(document.body.textContent).toBe('Loading')
})

it('a task of the template has no status, chat, schedule or files', async () => {
  // The download handler is given on purpose: the exact text proves that a template's task gets no
  // button for it.
  await show({}, { taskType: TaskType.TEMPLATE, onDownloadAllFiles() {} })
  expect(find('.TaskViewBanner').textContent).toBe('PumpDescriptionBehind the fence')
})

it('unfolds a description that is longer than its two lines', async () => {
  await show({})
  expect(document.querySelector('.FoldedText button')).toBeNull()
  // 96 pixels of text in a box of 48 means that half is cut off, which brings the button. Before
  // this nothing overflows and there is none.
  await resize({ '.folded-text': { clientHeight: 48, scrollHeight: 96 } })
  expect(find('.FoldedText button').textContent).toBe('Expand')
  await click('.FoldedText button')
  await pass(300)
  expect(find('.FoldedText button').textContent).toBe('Collapse')
})

it('has the buttons that its page can serve, as far as the member may use them', async () => {
  const onDownloadAllFiles = vi.fn()
  const on = { onAddFileRequirement: vi.fn(), onDownloadAllFiles, onToggleMinimalView: vi.fn() }
  // canAddReq is missing, so its button is there but disabled. No handler for forms is given, so
  // that button is absent.
  await show({}, { ...on, canDownloadFiles: true })
  expect(buttons()).toEqual([
    'Add File Requirement (disabled)',
    'Download all files',
    'Show names only',
  ])
  await click('.action-row button:nth-of-type(2)')
  expect(onDownloadAllFiles).toHaveBeenCalledOnce()
})
