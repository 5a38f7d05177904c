/*
 * Shows list rows in their many forms: with and without a second line, in several states, under
 * dividers, and with controls at the end. Most samples combine ListItem, which takes the press,
 * with Row, which lays out the lead, the words and the trail. The last sample builds similar rows
 * in an AngularJS template, so the two ways can be compared on one page. Nothing here keeps state,
 * and presses lead to an empty function.
 */
import { Button, IconButton } from '~/core-components/buttons/button'
import { ListDivider, ListItem, Row } from '~/core-components/lists/rows'
import { AvatarColors, AvatarImage } from '~/core-components/marks/avatars'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import { SvgIcon } from '~/core-components/marks/icons'
import { svgIconModule } from '~/core-components/marks/icons/svg-icon-directive'
import { StatusMark } from '~/core-components/marks/statuses'
import { directivesModule } from '~/core-components/small-directives'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * Shared by the React rows and, under the name open, by the template's on-press.
 */
const press = () => {}

/**
 * The chat mark at the end of a row. Without isFull it shows the case of no comments.
 */
const Chat = ({ isFull = false }) => (
  <CommentIndicatorView mode="success" hasComments={isFull} title="Chat" onClick={press} />
)

/**
 * Holds name, second line and state class. The last two may be missing: Close the east lane has
 * neither, so its Row gets undefined for both. The second line mostly says what the row
 * demonstrates. Names are the React keys and must differ.
 */
const ROWS = [
  ['Inspect the north bearings', 'Plain: second line 14 px'],
  ['Close the east lane'],
  [
    'Waterproofing of the joint pockets, including the drains at both kerbs and the inspection shaft under the bridge',
    'A long name takes two lines',
  ],
  ['Drill and set the anchor bolts', 'Past due: edge and calendar', 'past_due'],
  ['Cut out the old joint', 'Upcoming: edge and clock', 'imminent'],
  ['Drill depth, gauge in the hole', 'While files are dragged over it', 'item-drop'],
  ['Quay Road Water Company', 'Failed to send. Please verify email', 'item-failed'],
] as const

/**
 * The number picks the avatar colours: the same index goes to getColor and getFontColor, so that
 * background and letter belong together. The first name and address are long on purpose of the
 * layout, as they share the row with two controls.
 */
const PEOPLE = [
  [
    'Aleksandra Wiśniewska-Kowalczyk',
    'aleksandra.wisniewska-kowalczyk@orlin-civil-works.example',
    2,
  ],
  ['Tomasz Wiśniewski', 'tomasz@orlin-civil-works.example', 3],
] as const

/** The same rows, written in a page template. */
const template = `
  <div class="list-framed">
    <h2 class="item-divider">Forms</h2>
    <div class="item double-line" ng-repeat="form in forms" on-press="open(form)">
      <svg-icon p="Document" class="item-lead icon"></svg-icon>
      <span class="item-text">
        <b class="item-name" ng-bind="form.name"></b>
        <span class="item-line" ng-bind="form.text"></span>
      </span>
      <svg-icon p="Next" class="item-trail icon"></svg-icon>
    </div>
    <button type="button" class="item item-icon-right">A line of words <i class="icon ion-chevron-right"></i></button>
    <label class="item item-toggle">Retry uploads when app starts <input type="checkbox" checked></label>
  </div>`

/**
 * The template repeats over these and fills in name and text with ng-bind, which writes them as
 * plain text. A renamed field has to be changed in the template as well, where a missing property
 * shows as an empty line and not as an error.
 */
const forms = [
  { name: 'Anchor pull test record', text: 'Every fourth bolt, 60 kN for five minutes' },
  {
    name: 'Hot work permit',
    text: 'Valid for one shift; fire watch for two hours after the last spark',
  },
]

export const section: Section = {
  name: 'Rows',
  group: 'Components',
  // State classes from ROWS go on the Row, while removing-elem goes on the ListItem around it,
  // which is why that row is written out separately. Boolean(line) gives the chat mark comments
  // wherever there is a second line, so only Close the east lane shows an empty one. Of the two
  // folding bars, the open one gets the Hide title and the one with isToggled the Show title. The
  // people rows have no ListItem, because their buttons take the presses.
  render: () => (
    <>
      <div className="list-framed">
        {ROWS.map(([name, line, state]) => (
          <ListItem key={name} onClick={press}>
            <Row
              className={state}
              lead={<StatusMark status="submitted" />}
              name={name}
              line={line}
              trail={<Chat isFull={Boolean(line)} />}
            />
          </ListItem>
        ))}
        <ListItem className="removing-elem" onClick={press}>
          <Row
            lead={<StatusMark status="cancelled" />}
            name="Return the rented scaffold"
            line="While it is deleted"
          />
        </ListItem>
      </div>
      <h3 className="Showcase__caption">Sections, and bars that fold</h3>
      <div className="list-framed">
        <ListDivider label="Forms" />
        <ListItem onClick={press}>
          <Row
            lead={<StatusMark status="submitted" />}
            name="Pull test record"
            line="Every fourth bolt, 60 kN"
            count={
              <>
                <SvgIcon icon="Form" /> 9 / 14
              </>
            }
            trail={<Chat />}
          />
        </ListItem>
        <ListDivider
          label="Span 1: bearings"
          showFilter
          showOptions
          iconHideTitle="Hide"
          iconOptionsTitle="Options"
        >
          <Button className="button button-clear button-small" label="Add task" />
          <IconButton icon="Download" title="Download all files" />
        </ListDivider>
        <ListDivider
          label="Paint and railing"
          count={7}
          showFilter
          isToggled
          showOptions
          iconShowTitle="Show"
          iconOptionsTitle="Options"
        />
      </div>
      <h3 className="Showcase__caption">With controls, which go below the words on a phone</h3>
      <div className="list-framed">
        {PEOPLE.map(([name, email, index]) => (
          <Row
            key={name}
            className="item-stacked"
            lead={
              <AvatarImage
                avatarInitials={name[0]}
                avatarColor={AvatarColors.getColor(index)}
                avatarFontColor={AvatarColors.getFontColor(index)}
                displayWidth={44}
              />
            }
            name={name}
            line={email}
            trail={
              <>
                <Button className="button" label="Power User" />
                <IconButton icon="Close" title="Remove User" />
              </>
            }
          />
        ))}
      </div>
      <h3 className="Showcase__caption">In a page template</h3>
      <LegacyTemplate
        modules={[directivesModule, svgIconModule]}
        template={template}
        scope={{ forms, open: press }}
      />
    </>
  ),
}
