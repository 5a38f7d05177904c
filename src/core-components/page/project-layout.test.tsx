/*
 * Sends drag events to a child of the drop panel and checks, after each, the panel's dragging
 * class and that the browser's own handling was prevented.
 */
import { expect, it, vi } from 'vitest'
import { find, openMeasuredPage, send } from '~/core-components/test-components'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { ProjectLayout } from './project-layout'

const { draw } = openMeasuredPage()

it('files are dropped on its content, and not opened by the browser', async () => {
  const store = buildTestStore((state: object = {}, _action: ReduxAction) => state, [])
  const onDrop = vi.fn()
  await draw(
    <StoreProvider store={store as never}>
      <ProjectLayout
        title="Photos"
        useDnD
        dropPanelClassName="files"
        isDraggingPanelClassName="files_dragging"
        onDrop={onDrop}
      >
        <p>No photo yet</p>
      </ProjectLayout>
    </StoreProvider>,
  )
  const drag = async (name: string, relatedTarget: Element | null = null) => {
    // It must bubble to get from the paragraph to the panel, and be cancelable, or
    // `defaultPrevented` would stay false.
    const event = new MouseEvent(name, { bubbles: true, cancelable: true, relatedTarget })
    await send(find('p'), event)
    expect(event.defaultPrevented).toBe(true)
    return find('.files').matches('.files_dragging')
  }
  expect(await drag('dragenter')).toBe(true)
  // `relatedTarget` is where the pointer goes: still within the panel here, so the class stays.
  // Null in the next step means that it has left.
  expect(await drag('dragleave', find('.files'))).toBe(true)
  expect(await drag('dragleave')).toBe(false)
  // Marks the panel again, so that the drop has a class to remove.
  expect(await drag('dragover')).toBe(true)
  expect(await drag('drop')).toBe(false)
  expect(onDrop).toHaveBeenCalledOnce()
})
