/*
 * Shows a foldable task list, a line of labelled dates and three progress bars with fixed sample
 * data. Tasks holds the only state, a flag that its divider flips and that decides whether the
 * rows are rendered. The click and context menu handlers of the rows do nothing, so folding is the
 * one change a reader can cause here.
 */
import { useState } from 'react'
import { LabeledBlock, ListDivider, ListItem, ProgressBar } from '~/core-components/lists/rows'
import { AvatarColors, AvatarImage } from '~/core-components/marks/avatars'
import { Icon } from '~/core-components/marks/icons'
import type { Section } from '../section'

/**
 * The second name carries markup, double braces and one very long word, to show how a row copes
 * with them. Names double as React keys and must differ.
 */
const NAMES = [
  'Harbour bridge',
  'Northern approach <b>span 4</b> {{7*7}} Donaudampfschifffahrtsgesellschaftskapitänskajüte',
]

function Tasks() {
  // False at first, so the rows start out visible. The divider gets the same flag as isToggled,
  // which keeps the bar and the rows in step. Hiding unmounts the rows instead of covering them.
  const [isHidden, setIsHidden] = useState(false)
  return (
    <div className="card">
      <ListDivider
        label="My tasks"
        showFilter
        showOptions
        isToggled={isHidden}
        iconShowTitle="Show"
        iconHideTitle="Hide"
        iconOptionsTitle="Options"
        onClickToggle={() => setIsHidden(!isHidden)}
      />
      {!isHidden &&
        NAMES.map((name, index) => (
          <ListItem key={name} title={name} onClick={() => {}} onContextMenu={() => {}}>
            <div className="flex-item">
              <AvatarImage
                avatarInitials={name[0]}
                avatarColor={AvatarColors.getColor(index)}
                avatarFontColor={AvatarColors.getFontColor(index)}
              />
              <span className="flex-start">{name}</span>
              <Icon icon="ion-chevron-right" />
            </div>
          </ListItem>
        ))}
    </div>
  )
}

export const section: Section = {
  name: 'Rows of components',
  group: 'Components',
  // 45.9 tries a fraction and 100 the full bar; the indefinite bar is given no number at all.
  render: () => (
    <>
      <Tasks />
      <div className="Showcase__row">
        <LabeledBlock label="Start">3 March 2026</LabeledBlock>
        <Icon icon="ion-chevron-right" />
        <LabeledBlock label="Due" onClick={() => {}}>
          18 March 2026
        </LabeledBlock>
      </div>
      <h3 className="Showcase__caption">Progress</h3>
      <ProgressBar progress={45.9} />
      <ProgressBar progress={100} />
      <ProgressBar isIndefinite />
    </>
  ),
}
