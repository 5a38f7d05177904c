import { ViewMode } from '~/core-components/enums'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import './awaited-head.css'

/**
 * Stands where the head of a record comes. How much room that takes is not known before, so what lies
 * below waits with it for a moment: then neither jumps.
 */
export const AwaitedHead = () => (
  <div className="AwaitedHead">
    <StatusOverlayComponent mode={ViewMode.LOADING} />
  </div>
)
