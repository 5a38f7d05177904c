/*
 * Shows the whole Page frame twice: as a list with tabs, search and a floating main action, and as
 * a form with its buttons in the footer. Both are filled with the same rows, so what differs comes
 * from the props of Page. The two sit in one WithStore, and the buttons have no handlers.
 */
import { Button, IconButton } from '~/core-components/buttons/button'
import { Page } from '~/core-components/page/frame'
import { ViewTabs } from '~/core-components/page/tabs'
import { FilterInput } from '~/core-components/searching/search-box'
import type { Section } from '../section'
import { WithStore } from '../store'

const TABS = [
  { label: 'Tasks', to: 'app.tasks' },
  { label: 'Project Template', to: 'app.template' },
  { label: 'Activity Feed', to: 'app.feed' },
  { label: 'Assets', to: 'app.assets' },
]

/**
 * Eight names give the content some height. They are the React keys too, so a repeated name would
 * clash.
 */
const NAMES = [
  'Anchor pull test record',
  'Concrete delivery and slump',
  'Daily site diary',
  'Hot work permit',
  'Near miss report',
  'Permit to work at height',
  'Roof anchor inspection',
  'Scaffold handover',
]

/**
 * Built once when the module loads and placed in both pages. That works because the element holds
 * no state and React mounts it separately in each.
 */
const rows = (
  <div className="list list-framed">
    {NAMES.map((name) => (
      <div key={name} className="item">
        <b className="item-name">{name}</b>
      </div>
    ))}
  </div>
)

export const section: Section = {
  name: 'Page',
  group: 'Components',
  // The first page passes its actions as headerRightContent and the tabs as navBarContent; the
  // second uses footerContent and width="form" instead. Each page stands in its own
  // Showcase__screen box, so the two can be shown one below the other.
  render: () => (
    <WithStore>
      <h3 className="Showcase__caption">A list with tabs, a search and a main action</h3>
      <div className="Showcase__screen PageSpecimen">
        <Page
          title="Forms"
          breadcrumbPath={[{ id: 'o', label: 'Orlin Civil Works' }]}
          filterComponent={<FilterInput />}
          headerRightContent={
            <>
              <Button
                className="button button-primary button-floating"
                iconClass="ion-android-add"
                label="Create Form"
              />
              <IconButton title="Options" iconClass="ion-android-more-vertical" />
            </>
          }
          navBarContent={<ViewTabs tabs={TABS} />}
        >
          {rows}
        </Page>
      </div>
      <h3 className="Showcase__caption">A form, with its buttons at the foot</h3>
      <div className="Showcase__screen PageSpecimen">
        <Page
          title="Form"
          showBackButton
          width="form"
          footerContent={
            <>
              <Button className="button" label="Cancel" />
              <Button className="button button-primary" label="Save" />
            </>
          }
        >
          {rows}
        </Page>
      </div>
    </WithStore>
  ),
}
