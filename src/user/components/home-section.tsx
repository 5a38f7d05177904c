import { type ReactNode, useState } from 'react'
import { ListDivider } from '~/core-components/lists/rows'
import { I18nComponent } from '~/core-utilities/i18n'
import type { ListCounts } from './home-lists'

interface HomeSectionProps {
  label: string
  counts: ListCounts
  isShown?: boolean
  /** Stands in the section's head. */
  button?: ReactNode
  children: ReactNode
  iconShowTitle: string
  iconHideTitle: string
}

const describeCounts = ({ isFiltered, total, filteredTotal }: ListCounts) =>
  isFiltered && filteredTotal !== total ? `${filteredTotal} / ${total}` : total

/** A list that can be folded. It stays in place while it is hidden, or it would never load. */
export const HomeSection = I18nComponent(
  ({ label, counts, isShown = true, button, children, ...titles }: HomeSectionProps) => {
    const [isFolded, setIsFolded] = useState(false)
    return (
      <section className="HomeSection list-framed" hidden={!isShown}>
        <ListDivider
          label={label}
          count={describeCounts(counts)}
          showFilter
          isToggled={isFolded}
          onClickToggle={(event) => {
            event.preventDefault()
            setIsFolded(!isFolded)
          }}
          {...titles}
        >
          {button}
        </ListDivider>
        <div hidden={isFolded}>{children}</div>
      </section>
    )
  },
  [
    { code: 'icon.show.title', prop: 'iconShowTitle' },
    { code: 'icon.hide.title', prop: 'iconHideTitle' },
  ],
)
