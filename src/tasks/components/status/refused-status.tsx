/*
 * Shows a status that was refused, with the reason and the member's comment, and offers to send it
 * again or drop it. Both actions work from the kept entry: a retry passes it whole to the sender,
 * while a removal asks first and then settles it in the store by id and status.
 */
import { RefusedButtons } from '~/core-components/buttons/refused-buttons'
import { Refusal } from '~/core-components/marks/refusal'
import { getStatusLabel } from '~/core-components/marks/status-face'
import { confirmDeletion } from '~/core-components/overlays/popup'
import type { Services } from '~/platform/services'
import { useStoreContext } from '~/state/components/fuse'
import { type KeptStatus, settleStatus } from '~/tasks/store/kept-statuses'
import { describeStatus, useSendStatus } from './use-send-status'
import './refused-status.css'

/** Why the server did not take a status, with what its member wrote for it. */
export function RefusedStatus({ kept }: { kept: KeptStatus }) {
  const { dispatch } = useStoreContext()
  const send = useSendStatus()
  // The general message stands in only when refusal is undefined.
  const { id, next, comment, refusal = 'default.error.message' } = kept

  // The services are read at the press, not while rendering, so they must be in place by then. The
  // question describes the status and comment about to be lost, and a refusal to confirm leaves
  // the entry as it is.
  const remove = async () => {
    const { $translate } = RefusedStatus.dependencies
    const title = $translate.text('default.delete.label')
    const work = describeStatus({ status: next, comment }, $translate)
    if (await confirmDeletion(RefusedStatus.dependencies, title, work))
      dispatch(settleStatus({ id, next }))
  }

  // The retry's rejection is caught here because nothing awaits the click handler's promise.
  return (
    <span className="RefusedStatus">
      <span className="RefusedStatus__reason">
        <Refusal what={getStatusLabel(next)} reason={refusal} />
        {comment && <q>{comment}</q>}
      </span>
      <RefusedButtons onClickRetry={() => send(kept).catch(() => {})} onClickRemove={remove} />
    </span>
  )
}

// These names and the Pick below must list the same services.
RefusedStatus.$inject = ['$popup', '$translate'] as const
RefusedStatus.dependencies = {} as Pick<Services, '$popup' | '$translate'>
