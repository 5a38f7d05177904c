/*
 * Checks that a row follows a status kept on the device, although its model stays as it was. The
 * row is drawn within a store that has no epics and a reducer that changes nothing, so the new
 * text can come only from showKept.
 */
import { act } from 'react'
import { expect, it, vi } from 'vitest'
import { openPage } from '~/core-components/test-components'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { StatelessStatusSelector } from '~/tasks/components/status/status-selector'
import { showKept } from '~/tasks/send-status'
import { UserPin } from '.'

const { draw } = openPage()

it('says of a task at home that its new status waits on the device, and not what it was before', async () => {
  // Stands in for the translator and answers with the key itself. It is set on the component and
  // not put back, so a further test here would find it too.
  Object.assign(StatelessStatusSelector.dependencies, {
    $translate: { text: (key: string) => key },
  })
  // The pin and its task have different ids. The kept status below is filed under "mast", the id
  // of the task, and not under "pin".
  const target = { id: 'mast', collection: 'tasks', name: 'Mast', status: 'in_progress' }
  await draw(
    <StoreProvider store={buildTestStore((state = {} as RootState) => state, [])}>
      <UserPin
        model={{ id: 'pin', target } as never}
        onClick={vi.fn()}
        onContextMenu={vi.fn()}
        in_progressLabel="In Progress"
      />
    </StoreProvider>,
  )
  // Without this first look, the later check that the text is gone would pass even if it had never
  // been drawn.
  expect(document.body.textContent).toContain('In Progress')
  // act lets React finish the redraw before the text is read again.
  await act(() => showKept({ mast: { status: 'submitted', isWaiting: true } }))
  expect(document.body.textContent).not.toContain('In Progress')
  expect(document.body.textContent).toContain('Waits on this device')
})
