/*
 * Shows the progress bar with a fraction, when full, and without a known amount.
 */
import { ProgressBar } from '~/core-components/lists/rows'
import type { Section } from '../section'

export const section: Section = {
  name: 'Progress',
  group: 'Components',
  render: () => (
    <>
      <ProgressBar progress={45.9} />
      <ProgressBar progress={100} />
      <ProgressBar isIndefinite />
    </>
  ),
}
