import { beforeEach, expect, it, vi } from 'vitest'
import { click, openPage, pass, settle } from '~/core-components/test-components'
import { injector } from '~/domain/redux-utils'
import type { FileAssetStatus } from '~/requirements/requirement-record'
import { sending$ } from '~/tasks/send-status'
import { FileFulfillmentItem } from './fulfillment-item'

vi.mock('~/comments/components/comment-indicator', () => ({ CommentIndicator: () => null }))

const { draw } = openPage()
const updateStatus = vi.fn()

beforeEach(() => {
  const $domain = { getDomainClass: () => ({ updateStatus }) }
  injector({ get: (name: string) => (name === '$domain' ? $domain : Promise) } as never)
})

it.each([
  ['submitted', 'approved'],
  ['approved', 'submitted'],
] satisfies FileAssetStatus[][])(
  'has a verdict kept on the device until the server has it: %s, then %s',
  async (status, next) => {
    const kept: unknown[] = []
    const keeping = sending$.subscribe(({ sent, state }) => void kept.push([sent.next, state]))
    let answer = () => {}
    updateStatus.mockReturnValueOnce(new Promise<void>((resolve) => (answer = resolve)))
    const validStatuses: FileAssetStatus[] = ['submitted', 'approved', 'rejected']
    const file = { id: 'f', name: 'mast.pdf' }
    const asset = { id: `of ${status}`, collection: 'file-assets', status, validStatuses, file }
    const texts = {} as Record<(typeof FileFulfillmentItem.messageProps)[number], string>
    await draw(
      <FileFulfillmentItem
        {...texts}
        name="Mast"
        isOpening={false}
        onClick={vi.fn()}
        onContextMenu={vi.fn()}
        model={{ id: 'place', collection: 'file-fulfillments', currentFileAsset: asset }}
      />,
    )
    await click('.ReviewButton:last-child')
    await pass(400)
    await click('.ReviewButton:last-child')
    expect(kept).toEqual([[next, 'moving']])
    await settle(answer)
    expect(kept).toEqual([
      [next, 'moving'],
      [next, 'over'],
    ])
    keeping.unsubscribe()
  },
)
