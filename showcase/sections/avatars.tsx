import { Avatar, AvatarColors, AvatarImage } from '~/core-components/marks/avatars'
import { SvgIcon, SvgIcons } from '~/core-components/marks/icons'
import samplePicture from '../sample-picture.svg'
import type { Section } from '../section'

const team = {
  name: 'North <b>crew</b>',
  getAvatarInitials: () => 'N',
  getAvatarColor: () => AvatarColors.getColor(10),
  getAvatarFontColor: () => AvatarColors.getFontColor(10),
}

const INDEXES = Array.from({ length: AvatarColors.length }, (_, index) => index)

export const section: Section = {
  name: 'Avatars and pictograms',
  group: 'Components',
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
      <h3 className="Showcase__caption">Pictograms, at 24 and 48 pixels</h3>
      {[24, 48].map((size) => (
        <div key={size} className="Showcase__row" style={{ fontSize: size, marginBottom: 12 }}>
          {Object.values(SvgIcons).map((icon) => (
            <SvgIcon key={icon} icon={icon} />
          ))}
        </div>
      ))}
    </>
  ),
}
