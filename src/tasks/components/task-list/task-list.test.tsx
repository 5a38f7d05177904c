/*
 * Draws the list with its real rows and bars, and checks what a reader would see and press. Each
 * test hands over entries through show, which draws into the same page again, so a change of state
 * is tested by showing a changed entry. The handlers are mocks shared by all tests.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ViewMode } from '~/core-components/enums'
import { click, find, openPage } from '~/core-components/test-components'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import type { ListItem } from '~/state/lists/list-state'
import type { TaskListEntry } from '~/tasks/task-list-entry'
import { TaskType } from '~/tasks/task-type'
import { TaskList } from '.'

const { draw } = openPage()

const handlers = {
  onTaskClick: vi.fn(),
  onTaskContextMenu: vi.fn(),
  onClickVisibilityButton: vi.fn(),
  onClickOptionsButton: vi.fn(),
  onMilestoneAddTask: vi.fn(),
  onMilestoneDownloadAllFiles: vi.fn(),
}

/**
 * Has no description, so the bar falls back to its text for that.
 */
const milestone = { id: 'm', collection: 'milestones', name: 'Phase 2', metrics: { taskCount: 5 } }
const task = {
  id: 't',
  collection: 'asset-tasks',
  name: 'Pump',
  metrics: { reqCount: 5, reqCancelled: 1, reqSubmitted: 2, reqApproved: 1 },
}

/**
 * Adding and downloading are allowed throughout, so a missing button is due to the kind of task
 * alone.
 */
const show = (entries: ListItem<TaskListEntry>[], taskType: TaskType = TaskType.TEMPLATE) =>
  draw(
    <TaskList
      {...handlers}
      list={entries}
      mode={ViewMode.SUCCESS}
      taskType={taskType}
      canAddTask
      supportsDownload
      canDownloadFiles
    />,
  )
const bar = () => find('.MilestoneItem')
/**
 * Names a button by its title, else by its text. The fold button shows only a sign but has the
 * title 'Hide', while 'Add task' has no title.
 */
const buttons = () =>
  [...bar().querySelectorAll('button')].map(({ title, textContent }) => title || textContent)

// Without this, presses of one test would count in the next, where exactly one call is expected.
beforeEach(() => void vi.clearAllMocks())

it.each([
  ['open', milestone, 'Phase 2', 'No Description'],
  ['folded', { ...milestone, isCollapsed: true, description: 'Roof' }, 'Phase 2  (5)', 'Roof'],
  [
    'folded, uncounted',
    { ...milestone, isCollapsed: true, metrics: {} },
    'Phase 2  (0)',
    'No Description',
  ],
  [
    'of the tasks without one',
    { ...PLACEHOLDER_MILESTONE },
    'Misc',
    'These Tasks are not associated with a milestone',
  ],
])('names a milestone that is %s', async (_state, entry, name, title) => {
  await show([entry])
  expect(find('.MilestoneItem__name')).toMatchObject({ textContent: name, title })
})

it('offers on a milestone what can be done, and keeps its place while its tasks are folded away', async () => {
  await show([milestone], TaskType.PROJECT)
  expect(buttons()).toEqual(['Hide', 'Add task', 'Download all files', 'Options'])
  await click('[title=Hide]')
  expect(handlers.onClickVisibilityButton).toHaveBeenCalledExactlyOnceWith(
    expect.anything(),
    milestone,
  )
  // The press itself folds nothing, as the handler is a mock; the folded record has to be handed
  // in.
  await show([{ ...milestone, isCollapsed: true }], TaskType.PROJECT)
  expect(buttons()).toEqual(['Show', 'Add task', 'Download all files', 'Options'])
  // Adding and downloading get the class, the options button doesn't.
  expect(bar().querySelectorAll('.MilestoneItem__outlinedButton_hidden')).toHaveLength(2)
  // Drawn as a template by default, which drops the download although the flags allow it.
  await show([milestone])
  expect(buttons()).toEqual(['Hide', 'Add task', 'Options'])
})

it('shows the tasks of a template with what they ask for, also one on its way out', async () => {
  await show([{ ...task, isDeleting: true }])
  // Two submitted and one approved make 3, and five less one cancelled make 4.
  expect(find('.TaskCard_template').textContent).toContain('3/4')
  expect(find('.TaskCard_template').className).toContain('removing-elem')
  await click('.TaskCard_template')
  expect(handlers.onTaskClick).toHaveBeenCalledOnce()
})
