/*
 * Checks that a status waiting on this device takes the place of the record's own one, both on a
 * pin and on a task card. Each row draws its component with a task in progress, then announces a
 * waiting status for that task and reads the text of the page.
 */
import { act } from 'react'
import { expect, it } from 'vitest'
import { openPage } from '~/core-components/test-components'
import { UserPin } from '~/priorities/components/user-pin'
import type { PinRecord } from '~/priorities/pin-record'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { TaskItemView } from '~/tasks/components/task-item/task-item-view'
import { showKept } from '~/tasks/send-status'
import type { TaskRecord } from '~/tasks/task-record'
import { StatelessStatusSelector } from './status-selector'

const { draw } = openPage()

const task = { id: 'mast', collection: 'tasks', name: 'Mast', status: 'in_progress' } as TaskRecord
const pin = { id: 'pin', target: task } as PinRecord
const ignore = () => {}
const face = { onClick: ignore, onContextMenu: ignore, in_progressLabel: 'In Progress' }

it.each([
  ['at home', <UserPin key="pin" model={pin} {...face} />],
  [
    'on its card',
    <TaskItemView key="card" model={task} isCardMode onTogglePin={ignore} {...face} />,
  ],
])('%s, a status that waits stands in the place of the one before', async (_place, shown) => {
  Object.assign(StatelessStatusSelector.dependencies, {
    $translate: { text: (key: string) => key },
  })
  // The reducer returns its state unchanged and there are no epics, so the change of the text
  // comes from showKept.
  const store = buildTestStore<RootState>((state = {} as RootState) => state, [])
  await draw(<StoreProvider store={store}>{shown}</StoreProvider>)
  const text = () => document.body.textContent
  expect(text()).toContain('In Progress')
  await act(() => showKept({ mast: { status: 'submitted', isWaiting: true } }))
  expect(text()).not.toContain('In Progress')
  expect(text()).toContain('Waits on this device')
  // Takes the waiting status away again, so that it can't reach the next row, which expects to
  // begin with In Progress.
  await act(() => showKept({}))
})
