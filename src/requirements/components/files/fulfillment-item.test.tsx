/*
 * Draws one file tile and follows a verdict from the press to the server's answer. The kept status
 * has to be 'moving' while the call is open and 'taken' once it is answered. One run gives an
 * approval, the other takes it back.
 */
import { expect, it, vi } from 'vitest'
import { click, openPage, pass, settle } from '~/core-components/test-components'
import type { FileAssetStatus } from '~/requirements/requirement-record'
import { openStatuses, serveRecord } from '~/tasks/test-statuses'
import { FileFulfillmentItem } from './fulfillment-item'

vi.mock('~/comments/components/comment-indicator', () => ({ CommentIndicator: () => null }))

const { draw } = openPage()
const server = serveRecord()

it.each([
  ['submitted', 'approved'],
  ['approved', 'submitted'],
] satisfies FileAssetStatus[][])(
  'has a verdict kept on the device until the server has it: %s, then %s',
  async (status, next) => {
    const { getAll, around } = openStatuses()
    const getState = () => Object.values(getAll()).map((kept) => [kept.next, kept.state])
    server.status = status
    let answer = () => {}
    // A promise runs its executor at once, so `answer` is already the real resolver here. The call
    // stays open until `settle(answer)`.
    server.updateStatus.mockReturnValueOnce(new Promise<void>((resolve) => (answer = resolve)))
    const validStatuses: FileAssetStatus[] = ['submitted', 'approved', 'rejected']
    const file = { id: 'f', name: 'mast.pdf' }
    const asset = { id: 'asset', collection: 'file-assets', status, validStatuses, file }
    const texts = {} as Record<(typeof FileFulfillmentItem.messageProps)[number], string>
    await draw(
      around(
        <FileFulfillmentItem
          {...texts}
          name="Mast"
          prj="project"
          ast="asset-of-"
          isOpening={false}
          onClick={vi.fn()}
          onContextMenu={vi.fn()}
          model={{
            id: 'place',
            collection: 'file-fulfillments',
            tsk: 'task',
            currentFileAsset: asset,
          }}
        />,
      ),
    )
    // The last button is the approving one, as it comes second in `VERDICTS`.
    await click('.ReviewButton:last-child')
    await pass(400)
    await click('.ReviewButton:last-child')
    expect(getState()).toEqual([[next, 'moving']])
    // The last id is `ast` and `prj` joined: 'asset-of-' and 'project' give 'asset-of-project'.
    expect(getAll().asset?.within).toEqual(['asset', 'task', 'project', 'asset-of-project'])
    await settle(answer)
    expect(getState()).toEqual([[next, 'taken']])
    // Longer than the 750 for which a button shows its result. The model still has the old status,
    // so what is drawn now comes from the kept one.
    await pass(1000)
    const isApproved = document.querySelector('.ReviewButton_approved') !== null
    expect(isApproved).toBe(next === 'approved')
  },
)
