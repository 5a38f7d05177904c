/*
 * Shows rows that reveal actions when swiped, first as React components and then through the
 * swipe-row element of an AngularJS template. The React rows take their actions from arrays of
 * icon, text and class, while the template writes its actions into the row itself. Both ways sit
 * in one section, so that their looks can be compared.
 */
import { Row } from '~/core-components/lists/rows'
import { Swipeout } from '~/core-components/lists/swipeout'
import { swipeRowModule } from '~/core-components/lists/swipeout/swipe-row'
import { SvgIcons } from '~/core-components/marks/icons'
import { svgIconModule } from '~/core-components/marks/icons/svg-icon-directive'
import { directivesModule } from '~/core-components/small-directives'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

const ACTIONS = [
  { icon: SvgIcons.Edit, text: 'Edit' },
  { icon: SvgIcons.Trash, text: 'Delete', className: 'Swipeout-btn_danger' },
]

/**
 * The last action carries a disabled class only; nothing in this entry but the class says that it
 * is off.
 */
const UPLOADS = [
  { icon: SvgIcons.Upload, text: 'Upload' },
  { icon: SvgIcons.Camera, text: 'Photo' },
  { icon: SvgIcons.Video, text: 'Video', className: 'Swipeout-btn_disabled' },
]

/**
 * The svg-icon and row-action elements name their icon by a string in p, where the arrays above
 * pass a member of SvgIcons. The trailing actions sit in a wide-only element within the row.
 */
const template = `
  <div class="list-framed">
    <swipe-row ng-repeat="form in forms">
      <div class="item double-line" on-press="open(form)">
        <svg-icon p="Document" class="item-lead icon"></svg-icon>
        <span class="item-text">
          <b class="item-name" ng-bind="form.name"></b>
          <span class="item-line" ng-bind="form.text"></span>
        </span>
        <span class="item-trail wide-only">
          <row-action p="Edit" title="Edit" ng-click="edit(form)"></row-action>
          <row-action p="Trash" title="Delete" class="Swipeout-btn_danger" ng-click="remove(form)"></row-action>
        </span>
      </div>
    </swipe-row>
  </div>`

const forms = [
  { name: 'Hot work permit', text: 'Valid for one shift' },
  { name: 'Daily site diary', text: 'Also for Sundays' },
]

export const section: Section = {
  name: 'Rows to swipe',
  group: 'Components',
  // The rows cover the edge cases of Swipeout: two and three actions, actions at both sides, an
  // action with text but no icon, an action with neither, and a row that is disabled though it has
  // actions. The template needs its three modules listed, as its elements are AngularJS
  // directives.
  render: () => (
    <>
      <div className="list-framed">
        <Swipeout right={ACTIONS} autoClose>
          <Row name="Anchor pull test record" line="Swipe to the left for two actions" />
        </Swipeout>
        <Swipeout right={UPLOADS} autoClose>
          <Row name="Photos of every anchor" line="Swipe to the left for three actions" />
        </Swipeout>
        <Swipeout left={[{ text: 'Pin' }]} right={[{}]} autoClose>
          <Row name="An action at each side" line="The right one has no name" />
        </Swipeout>
        <Swipeout right={ACTIONS} disabled>
          <Row name="Switched off" line="It does not move" />
        </Swipeout>
      </div>
      <h3 className="Showcase__caption">In a page template</h3>
      <LegacyTemplate
        modules={[directivesModule, swipeRowModule, svgIconModule]}
        template={template}
        scope={{ forms }}
      />
    </>
  ),
}
