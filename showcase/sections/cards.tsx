/*
 * Shows the card twice over: as the React component inside `ListItem`, and as markup in a legacy
 * template with the same class names. The React cards fill different slots, such as lead, cover,
 * foot, tags or children, so that together they show how the parts combine. The template gets its
 * project and its press handler through the scope of `LegacyTemplate`. A change to the card's
 * class names has to be made in the component and in the template here.
 */
import { IconButton } from '~/core-components/buttons/button'
import { Card } from '~/core-components/lists/card'
import { ListItem } from '~/core-components/lists/rows'
import { AvatarColors, AvatarImage } from '~/core-components/marks/avatars'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import { IconText } from '~/core-components/marks/icon-text'
import { SvgIcon } from '~/core-components/marks/icons'
import { svgIconModule } from '~/core-components/marks/icons/svg-icon-directive'
import { StatusMark, StatusPill } from '~/core-components/marks/statuses'
import { directivesModule } from '~/core-components/small-directives'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * Does nothing, but a handler has to be given for rows and buttons to be drawn as ones that can be
 * pressed. The template calls it as `open`.
 */
const press = () => {}

const Options = () => <IconButton icon="Down" title="Options" onClick={press} />

/**
 * One index picks both colours, so the letter gets the font colour that belongs to its background.
 */
const Person = ({ letter, index }: { letter: string; index: number }) => (
  <AvatarImage
    avatarInitials={letter}
    avatarColor={AvatarColors.getColor(index)}
    avatarFontColor={AvatarColors.getFontColor(index)}
    displayWidth={32}
  />
)

/** The same card, written in a page template. */
const template = `
  <div class="cards">
    <div class="card" ng-repeat="project in projects" on-press="open(project)">
      <span class="card-head">
        <b class="card-name" ng-bind="project.name"></b>
        <button type="button" class="button button-icon button-clear" title="Options"><svg-icon p="Down" class="icon"></svg-icon></button>
      </span>
      <span class="card-text" ng-bind="project.text"></span>
      <span class="card-foot">
        <span class="status-pill in_progress">{{ 'status.in_progress.label' | translate }}</span>
        <span class="icon-text"><svg-icon p="Asset"></svg-icon> 3 assets</span>
      </span>
      <span class="card-tags">#solar, #school</span>
    </div>
  </div>`

/**
 * `ng-repeat` reads `name` and `text` from here; the status, the asset count and the tags are
 * fixed in the template. Without `track by`, AngularJS marks each object with a `$$hashKey`, so
 * these must not be frozen.
 */
const projects = [
  {
    name: 'Lindenhof School: solar roof, wings A to C',
    text: 'Panels, inverters and cabling on three roofs. Work only outside of lessons.',
  },
]

export const section: Section = {
  name: 'Cards',
  group: 'Components',
  // The template's `svg-icon` and `on-press` work only if their modules are passed along, since
  // the template runs in an injector of its own. React's imports do not reach it.
  render: () => (
    <>
      <div className="cards">
        <ListItem onClick={press}>
          <Card
            name="Lindenhof School: solar roof, wings A to C"
            action={<Options />}
            text="Panels, inverters and cabling on three roofs. Work only outside of lessons. Keys at the caretaker's."
            foot={
              <>
                <StatusPill status="in_progress" />
                <IconText icon="Asset">3 assets</IconText>
              </>
            }
            tags={['solar', 'school']}
          />
        </ListItem>
        <ListItem onClick={press}>
          <Card
            className="past_due"
            lead={<StatusMark status="in_progress" />}
            name="Drill and set the anchor bolts of the north bearings"
            action={<SvgIcon icon="Next" />}
            text="16 bolts M24, pull test on every fourth"
          >
            <div className="card-bar">
              <IconText icon="Folder">2/6</IconText>
              <CommentIndicatorView mode="success" hasComments hasUnread title="Chat" />
              <IconButton icon="Pin" title="Pin" onClick={press} />
            </div>
          </Card>
        </ListItem>
        <ListItem onClick={press}>
          <Card
            lead={<Person letter="H" index={3} />}
            name="Harbour District Roads and Bridges Department"
            line="Quay Road 2, Harbour"
            action={<Options />}
            text="Owner of the harbour bridge and of 41 smaller crossings."
          />
        </ListItem>
        <ListItem onClick={press}>
          <Card
            className="card-chosen"
            cover={<SvgIcon icon="Asset" style={{ fontSize: 48 }} />}
            name="Pier 1, north bank"
            text="ID: HB-N-P01"
          />
        </ListItem>
      </div>
      <h3 className="Showcase__caption">In a page template</h3>
      <LegacyTemplate
        modules={[directivesModule, svgIconModule]}
        template={template}
        scope={{ projects, open: press }}
      />
    </>
  ),
}
