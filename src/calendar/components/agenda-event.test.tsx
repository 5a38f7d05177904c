/*
 * Draws one agenda row with a test store that records actions, and clicks its assignee. The click
 * must navigate by the assignee's collection and must not reach the row's own handler.
 */
import { expect, it, vi } from 'vitest'
import { click, openPage } from '~/core-components/test-components'
import { stateGo } from '~/platform/router-store'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { AgendaEvent } from './agenda-event'

const { draw } = openPage()

// The same id travels as personId or teamId, depending on the collection.
it.each([
  ['personnel', stateGo('app.personnel-detail', { personId: 'p1' })],
  ['teams', stateGo('app.teams-detail', { teamId: 'p1' })],
])(
  'who does a task leads to their page among the %s, not to its schedule',
  async (collection, way) => {
    const store = buildTestStore(() => null, [])
    const onSelect = vi.fn()
    const assignedTo = { id: 'p1', collection, name: 'North crew' }
    const task = {
      id: 't1',
      collection: 'tasks',
      name: 'Weld',
      status: 'pending',
      assignedTo,
    } as const
    const event = { title: 'Weld', task, start: new Date(), end: new Date() }
    await draw(
      <StoreProvider store={store as never}>
        <AgendaEvent event={event} time="" onSelect={onSelect} />
      </StoreProvider>,
    )
    // The first link is the task's own, so it is skipped.
    const [, assignee] = document.querySelectorAll('.AgendaEvent__link')
    await click(assignee as Element)
    // Exactly one action: the task's link must not answer too.
    expect(store.actions).toEqual([way])
    expect(onSelect).not.toHaveBeenCalled()
  },
)
