/*
 * Shows PageHeader in five arrangements, from a bare title to one with a back button, a path, a
 * search or actions. One WithStore surrounds them all. The samples share PATH and the options
 * button, so the differences lie in the props alone.
 */
import { Button, IconButton } from '~/core-components/buttons/button'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { PageHeader } from '~/core-components/page/frame'
import { FilterInput } from '~/core-components/searching/search-box'
import type { Section } from '../section'
import { WithStore } from '../store'

/**
 * Runs from the outermost level to the innermost. The third sample takes slice(0, 1), which leaves
 * just the organization, while the second shows all three levels with their long names.
 */
const PATH: NavigationBreadcrumbPath[] = [
  { id: 'o', type: 'organization', label: 'Orlin Civil Works' },
  { id: 'p', type: 'project', label: 'Harbour bridge repair, northern approach' },
  { id: 't', type: 'task', label: 'Drill and set the anchor bolts of the north bearings' },
]

/**
 * One element can be used in several headers, because it is only a description; React mounts a
 * separate button in each place.
 */
const options = <IconButton title="Options" iconClass="ion-android-more-vertical" />

export const section: Section = {
  name: 'Page header',
  group: 'Components',
  // Leaving breadcrumbPath out and passing null are separate cases here: the first sample has no
  // path, the last has one that is not known yet. Keep the explicit null, or the last sample shows
  // the same case as the first.
  render: () => (
    <WithStore>
      <h3 className="Showcase__caption">Top level: menu, title, options</h3>
      <PageHeader title="Explore" headerRightContent={options} />
      <h3 className="Showcase__caption">Below it: menu, back, path over title</h3>
      <PageHeader
        showBackButton
        title="Requirements"
        breadcrumbPath={PATH}
        headerRightContent={options}
      />
      <h3 className="Showcase__caption">With room: the main action as a labelled button</h3>
      <PageHeader
        showBackButton
        enableMenuButton={false}
        title="Tasks"
        breadcrumbPath={PATH.slice(0, 1)}
        headerRightContent={
          <>
            <Button
              className="button button-primary"
              iconClass="ion-android-add"
              label="Add task"
            />
            {options}
          </>
        }
      />
      <h3 className="Showcase__caption">With a search, from 1000 pixels on</h3>
      <PageHeader
        title="Home"
        filterComponent={<FilterInput />}
        headerRightContent={
          <>
            <IconButton title="Remove completed items" iconClass="orlin-sweep" />
            <IconButton title="Download" iconClass="ion-android-download" />
          </>
        }
      />
      <h3 className="Showcase__caption">While its path is not known yet</h3>
      <PageHeader title="Tasks" breadcrumbPath={null} />
    </WithStore>
  ),
}
