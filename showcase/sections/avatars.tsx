/*
 * Shows avatars in their variants, then the comment indicator in its four states. `Avatar` gets a
 * model and asks it for initials and colours, while `AvatarImage` gets these values directly.
 * Background and font colour are taken by the same index, so that they remain a pair.
 */
import { Avatar, AvatarColors, AvatarImage } from '~/core-components/marks/avatars'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import samplePicture from '../sample-picture.svg'
import type { Section } from '../section'

const team = {
  name: 'North <b>crew</b>',
  getAvatarInitials: () => 'N',
  getAvatarColor: () => AvatarColors.getColor(10),
  getAvatarFontColor: () => AvatarColors.getFontColor(10),
}

/**
 * The indexes follow the palette's length, so a colour added there appears here by itself. They
 * also give the letters: index 0 is `A` (code 65), index 3 is `D`.
 */
const INDEXES = Array.from({ length: AvatarColors.length }, (_, index) => index)

export const section: Section = {
  name: 'Avatars and comments',
  group: 'Components',
  // The picture's path is resolved against the page's address, so `AvatarImage` receives an
  // absolute URL. The sizes use one colour pair throughout, which leaves the width as the only
  // difference between them.
  render: () => (
    <>
      <h3 className="Showcase__caption">
        Of a record, without one, with a picture, of three letters
      </h3>
      <div className="Showcase__row">
        <Avatar model={team} />
        <Avatar placeholderTitle="Unassigned" />
        <AvatarImage url={new URL(samplePicture, location.href).href} title="North mast" />
        <AvatarImage avatarInitials="ABC" avatarColor="#eee" avatarFontColor="#222" />
      </div>
      <h3 className="Showcase__caption">Colours</h3>
      <div className="Showcase__row">
        {INDEXES.map((index) => (
          <AvatarImage
            key={index}
            avatarInitials={String.fromCharCode(65 + index)}
            avatarColor={AvatarColors.getColor(index)}
            avatarFontColor={AvatarColors.getFontColor(index)}
          />
        ))}
      </div>
      <h3 className="Showcase__caption">Sizes, and whether a user is there</h3>
      <div className="Showcase__row">
        {[80, 44, 40, 32, 24, 20, 16].map((size) => (
          <AvatarImage
            key={size}
            avatarInitials="I"
            avatarColor={AvatarColors.getColor(11)}
            avatarFontColor={AvatarColors.getFontColor(11)}
            displayWidth={size}
          />
        ))}
        {['available', 'away', 'off'].map((presence) => (
          <AvatarImage
            key={presence}
            className={`online-icon online-icon-${presence}`}
            avatarInitials="A"
            avatarColor={AvatarColors.getColor(2)}
            avatarFontColor={AvatarColors.getFontColor(2)}
            displayWidth={44}
          />
        ))}
      </div>
      <h3 className="Showcase__caption">Comments: none, some, unread, with a title</h3>
      <div className="Showcase__row">
        <CommentIndicatorView mode="success" />
        <CommentIndicatorView mode="success" hasComments />
        <CommentIndicatorView mode="success" hasComments hasUnread />
        <CommentIndicatorView mode="success" hasComments hasUnread displayTitle title="Task Chat" />
      </div>
    </>
  ),
}
