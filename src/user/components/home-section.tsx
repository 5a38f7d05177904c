/*
 * Draws one section of the home, with a head for label, count and toggle and a body for the list.
 * Hiding and folding both use the `hidden` attribute, so the children stay mounted and keep their
 * state. The head also offers an element for notices, which reaches the list inside through a
 * context.
 */
import { type ReactNode, useState } from 'react'
import { NoticePlaceContext } from '~/core-components/lists/list'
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
  /**
   * Both titles are filled in from the codes at the end of the component and go on to the divider
   * with the rest of the props.
   */
  iconShowTitle: string
  iconHideTitle: string
}

/**
 * With a filter that leaves 3 of 12 it gives "3 / 12"; if all 12 match, or nothing is filtered,
 * just 12.
 */
const describeCounts = ({ isFiltered, total, filteredTotal }: ListCounts) =>
  isFiltered && filteredTotal !== total ? `${filteredTotal} / ${total}` : total

/** A list that can be folded. It stays in place while it is hidden, or it would never load. */
export const HomeSection = I18nComponent(
  ({ label, counts, isShown = true, button, children, ...titles }: HomeSectionProps) => {
    const [isFolded, setIsFolded] = useState(false)
    // Held as state and not as a ref: it is null in the first render, and setting it renders
    // again, so the children then get the element.
    const [noticePlace, setNoticePlace] = useState<HTMLElement | null>(null)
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
          <div ref={setNoticePlace} className="HomeSection__notice" />
          {button}
        </ListDivider>
        <div hidden={isFolded}>
          <NoticePlaceContext value={noticePlace}>{children}</NoticePlaceContext>
        </div>
      </section>
    )
  },
  [
    { code: 'icon.show.title', prop: 'iconShowTitle' },
    { code: 'icon.hide.title', prop: 'iconHideTitle' },
  ],
)
