/*
 * Checks what a task's line shows while a new status is kept on this device, either waiting or
 * refused. Each case draws the task first and then loads a kept entry as if from storage, so it
 * sees the line change. The refused case goes on to retry against a served record and to remove
 * the entry through a mocked popup.
 */
import { expect, it, vi } from 'vitest'
import { click, openPage, pass, settle } from '~/core-components/test-components'
import { UserPin } from '~/priorities/components/user-pin'
import type { PinRecord } from '~/priorities/pin-record'
import { loadStoredState } from '~/state/persistence'
import { TaskItemView } from '~/tasks/components/task-item/task-item-view'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import type { KeptStatus } from '~/tasks/store/kept-statuses'
import type { TaskRecord } from '~/tasks/task-record'
import { openStatuses, serveRecord } from '~/tasks/test-statuses'
import { RefusedStatus } from './refused-status'
import { StatelessStatusSelector } from './status-selector'

const { draw } = openPage()
const server = serveRecord()

const task = { id: 'mast', collection: 'tasks', name: 'Mast', status: 'in_progress' } as TaskRecord
const pin = { id: 'pin', target: task } as PinRecord
const ignore = () => {}
const face = { onClick: ignore, onContextMenu: ignore, in_progressLabel: 'In Progress' }
const text = () => document.body.textContent

/**
 * Finding "In Progress" before the entry is loaded gives the later check for its absence a
 * meaning: the text was there and went away.
 */
const show = async (shown: React.ReactNode, state: KeptStatus['state']) => {
  Object.assign(StatelessStatusSelector.dependencies, {
    $translate: { text: (key: string) => key },
  })
  const statuses = openStatuses()
  await draw(statuses.around(shown))
  expect(text()).toContain('In Progress')
  const { id, collection, name } = task
  // The same status as the task's own, so the entry was made against what the record still shows.
  const seen = 'in_progress'
  // Set for both states, though useStatusNote draws a refusal only when the state is "refused".
  const refusal = 'failure.locked.message'
  const kept = {
    id,
    collection,
    name,
    seen,
    next: 'rejected',
    comment: 'Blurred',
    tried: [],
    state,
    refusal,
  }
  // The entry's key is the id of the task; under another key the line would not find it.
  await settle(() =>
    statuses.dispatch(loadStoredState({ tasks: { [KEPT_STATUSES_NAME]: { mast: kept } } })),
  )
}

it.each([
  ['at home', <UserPin key="pin" model={pin} {...face} />],
  [
    'on its card',
    <TaskItemView key="card" model={task} isCardMode onTogglePin={ignore} {...face} />,
  ],
])('%s, a status that waits stands in the place of the one before', async (_place, shown) => {
  await show(shown, 'waiting')
  expect(text()).not.toContain('In Progress')
  expect(text()).toContain('Waits on this device')
})

it('says why a status was refused, tries it again, and removes it only when that is meant', async () => {
  // The first answer is no, so pressing Delete must leave the refused status on the screen.
  const confirm = vi.fn().mockResolvedValue(false)
  const $translate = { text: (key: string) => key, instant: (key: string) => key }
  Object.assign(RefusedStatus.dependencies, { $popup: { confirm }, $translate })
  await show(<UserPin model={pin} {...face} />, 'refused')
  // textContent joins the reason and the quoted comment without a space, hence "lockedBlurred".
  expect(text()).toContain('Not sent: Rejected. This is lockedBlurred')
  await click('[title=Delete]')
  expect(text()).toContain('Not sent')
  // The served record gets the status that the entry names as seen, so the retry meets the status
  // its member judged.
  server.status = 'in_progress'
  await click('[title=Retry]')
  await pass()
  // One request goes out, and it carries the comment along with the status.
  expect(server.getSent()).toEqual(['rejected,Blurred'])
  expect(text()).not.toContain('Not sent')

  confirm.mockResolvedValue(true)
  // The retry has settled the first entry, so a new one is loaded into newly opened statuses; this
  // time the answer is yes and the note must go.
  await show(<UserPin key="other" model={pin} {...face} />, 'refused')
  await click('[title=Delete]')
  expect(text()).not.toContain('Not sent')
})
