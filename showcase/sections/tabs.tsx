/*
 * Shows two kinds of tabs inside a store: ViewTabs, which lead to pages of the app, and SlideBox,
 * whose parts belong to one page.
 */
import { SlideBox } from '~/core-components/page/slide-box'
import { ViewTabs } from '~/core-components/page/tabs'
import type { Section } from '../section'
import { WithStore } from '../store'

/**
 * The last tab has no target page; it is the dialog of the caption. WithStore reports the page
 * app.tasks, the target of the first tab.
 */
const PAGES = [
  { label: 'Requirements', to: 'app.tasks' },
  { label: 'Time Log', to: 'app.time-log' },
  { label: 'Activity Feed', to: 'app.feed' },
  { label: 'Manage Access' },
]

const SLIDES = ['Data Tags', 'Activity Feed', 'Tasks', 'Requirements', 'Files'].map((title) => ({
  title,
  content: <p>What there is to see of “{title}”.</p>,
}))

export const section: Section = {
  name: 'Tabs',
  group: 'Components',
  render: () => (
    <WithStore>
      <h3 className="Showcase__caption">To pages, and to a dialog</h3>
      <ViewTabs tabs={PAGES} />
      <h3 className="Showcase__caption">Parts of one page, which swipe on the phone</h3>
      <SlideBox slides={SLIDES} />
    </WithStore>
  ),
}
