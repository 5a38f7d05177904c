/*
 * Draws the file icon for each extension in a list, by giving SvgIcon an invented name such as
 * "a.pdf".
 */
import { SvgIcon } from '~/core-components/marks/icons'
import type { Section } from '../section'

/**
 * Split at runs of whitespace, so the line break counts as one separator. A space at either end
 * would add an empty type.
 */
const TYPES = `txt doc rtf csv xls dbf ppt pdf gif jpg png psd svg tiff ai dwg fla aac flac mp2 mp3 wav wma
  avi mp4 mxf mov 7z arj rar zip archive audio text css exe html js json xml iso mdf nrg other`

export const section: Section = {
  name: 'File icons',
  group: 'Components',
  render: () => (
    <div className="Showcase__grid">
      {TYPES.split(/\s+/).map((type) => (
        <div key={type} className="IconSpecimen">
          <SvgIcon isFile filename={`a.${type}`} style={{ fontSize: 40 }} />
          <span>{type}</span>
        </div>
      ))}
    </div>
  ),
}
