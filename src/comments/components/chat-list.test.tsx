/*
 * Checks with a fake chat of three messages, two of them read, when `useReadMarks` reports them as
 * read.
 */
import { expect, it, vi } from 'vitest'
import { openPage, pass } from '~/core-components/test-components'
import { ViewMode } from '~/state/view-mode'
import { useReadMarks } from './chat-list'

const { draw } = openPage()

const onMarkRead = vi.fn()
const LOADED = { mode: ViewMode.SUCCESS, total: 3, readCount: 2, isLoadingReadCount: false }

const Chat = ({ isInView }: { isInView: boolean }) => {
  useReadMarks({ ...LOADED, isInView, onMarkRead })
  return null
}

it('counts messages as read once they have been on the screen, and not behind a hidden page', async () => {
  await draw(<Chat isInView={false} />)
  await pass(1000)
  expect(onMarkRead).not.toHaveBeenCalled()
  await draw(<Chat isInView />)
  await pass(1000)
  // The count reported is the total of 3, not the one new message, and it is reported once
  // although `readCount` stays at 2.
  expect(onMarkRead.mock.calls).toEqual([[3]])
})
