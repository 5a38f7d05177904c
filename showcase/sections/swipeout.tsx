import { directivesModule } from '~/core-components/directives'
import { Row } from '~/core-components/lists/rows'
import { Swipeout } from '~/core-components/lists/swipeout'
import { SvgIcons } from '~/core-components/marks/icons'
import { svgIconModule } from '~/core-components/marks/icons/svg-icon-directive'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

const ACTIONS = [
  { icon: SvgIcons.Edit, text: 'Edit' },
  { icon: SvgIcons.Trash, text: 'Delete', className: 'Swipeout-btn_danger' },
]

const UPLOADS = [
  { icon: SvgIcons.Upload, text: 'Upload' },
  { icon: SvgIcons.Camera, text: 'Photo' },
  { icon: SvgIcons.Video, text: 'Video', className: 'Swipeout-btn_disabled' },
]

const template = `
  <div class="list-framed">
    <ion-item-sliding ng-repeat="form in forms">
      <ion-item>
        <a class="item double-line" ng-click="open(form)" tabindex="0">
          <svg-icon p="Document" class="item-lead icon"></svg-icon>
          <span class="item-text">
            <b class="item-name" ng-bind="form.name"></b>
            <span class="item-line" ng-bind="form.text"></span>
          </span>
        </a>
      </ion-item>
      <ion-item-options side="end">
        <ion-item-option ng-click="edit(form)"><svg-icon slot="top" p="Edit"></svg-icon>Edit</ion-item-option>
        <ion-item-option class="danger" ng-click="remove(form)"><svg-icon slot="top" p="Trash"></svg-icon>Delete</ion-item-option>
      </ion-item-options>
    </ion-item-sliding>
  </div>`

const forms = [
  { name: 'Hot work permit', text: 'Valid for one shift' },
  { name: 'Daily site diary', text: 'Also for Sundays' },
]

export const section: Section = {
  name: 'Rows to swipe',
  group: 'Components',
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
        modules={[directivesModule, svgIconModule]}
        template={template}
        scope={{ forms }}
      />
    </>
  ),
}
