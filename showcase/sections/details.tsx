/*
 * Shows a task's detail panel filled with fixed sample content, then a plain list of facts.
 * DetailPanel takes its status line and actions as elements and its body as children, so the whole
 * panel is put together in Task. The fold of the description is the only state kept here; the
 * click handlers that are passed lead to an empty function.
 */
import { useState } from 'react'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { LabeledBlock } from '~/core-components/lists/rows'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import { SvgIcon } from '~/core-components/marks/icons'
import { StatusPill } from '~/core-components/marks/statuses'
import { DetailPanel, FoldedText } from '~/core-components/page/details'
import type { Section } from '../section'

/**
 * Serves the Edit control, Quick Submit and the Scheduled block alike. These get a handler so that
 * they can be pressed, but no press changes the sample task.
 */
const press = () => {}

function Task() {
  // FoldedText doesn't get to keep this itself: it is told whether it is open and asks for a
  // change through onToggle, which flips the value of the current render. The text starts folded.
  const [isExpanded, setIsExpanded] = useState(false)
  return (
    <DetailPanel
      name="Drill and set the anchor bolts of the north bearings"
      status={
        <>
          <span>Status:</span>
          <StatusPill status="in_progress" />
          <CommentIndicatorView
            mode="success"
            hasComments
            hasUnread
            displayTitle
            title="Task Chat"
          />
        </>
      }
      editLabel="Edit"
      onClickEdit={press}
      actions={
        <>
          <StatefulButton startLabel="Quick Submit" useConfirmation onClick={press} />
          <Button className="button button-small" icon="Plus" label="Add File Requirement" />
          <Button className="button button-small" icon="Download" label="Download all files" />
          <Button className="button button-small" icon="List" label="Show names only" />
        </>
      }
    >
      <div className="facts">
        <LabeledBlock label="Scheduled" onClick={press}>
          Mar 5, 2026
        </LabeledBlock>
        <SvgIcon icon="Next" />
        <LabeledBlock label="Submitted">Mar 6, 2026 / 9:05 AM</LabeledBlock>
      </div>
      <FoldedText
        label="Description"
        isExpanded={isExpanded}
        onToggle={() => setIsExpanded(!isExpanded)}
        expandLabel="Expand"
        collapseLabel="Collapse"
      >
        16 bolts M24 in resin, 210 mm deep. Blow out every hole twice before the resin goes in, and
        pull every fourth bolt to 60 kN after it has cured. Holes that hit a bar are moved by 40 mm.
      </FoldedText>
      <p className="properties">
        <span>
          Min. files: <b>4</b>
        </span>
        <span>
          File count is enforced: <b>Yes</b>
        </span>
      </p>
    </DetailPanel>
  )
}

export const section: Section = {
  name: 'Details',
  group: 'Components',
  // The fold state lives in Task, so toggling it renders Task again without running this function.
  // The blocks in the fact list get no onClick, like Submitted in the panel and unlike Scheduled.
  render: () => (
    <>
      <Task />
      <h3 className="Showcase__caption">Facts under each other</h3>
      <div className="fact-list">
        <LabeledBlock label="Bearing type">Elastomeric, 400 × 500 × 116 mm</LabeledBlock>
        <LabeledBlock label="Installed">Jun 14, 1998</LabeledBlock>
      </div>
    </>
  ),
}
