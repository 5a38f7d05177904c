import { useState } from 'react'
import { ViewTabs } from '~/core-components/page/tabs'
import type { Section } from '../section'
import { WithStore } from '../store'

const PAGES = [
  { label: 'Requirements', to: 'app.tasks' },
  { label: 'Time Log', to: 'app.time-log' },
  { label: 'Activity Feed', to: 'app.feed' },
  { label: 'Manage Access' },
]

function Panels() {
  const [shown, setShown] = useState('Data Tags')
  const tabs = ['Data Tags', 'Activity Feed', 'Tasks', 'Requirements', 'Files'].map((label) => ({
    label,
    isActive: label === shown,
    onClick: () => setShown(label),
  }))
  return <ViewTabs tabs={tabs} />
}

export const section: Section = {
  name: 'Tabs',
  group: 'Components',
  render: () => (
    <WithStore>
      <h3 className="Showcase__caption">To pages, and to a dialog</h3>
      <ViewTabs tabs={PAGES} />
      <h3 className="Showcase__caption">Parts of one page</h3>
      <Panels />
    </WithStore>
  ),
}
