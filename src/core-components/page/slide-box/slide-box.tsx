import { clsx } from 'clsx'
import { type CSSProperties, type ReactNode, useEffect, useRef, useState } from 'react'
import { useLatest } from '~/core-components/helpers'
import { ViewTabs } from '~/core-components/page/tabs'
import { recognizePans } from '~/platform/pan-gesture'
import './slide-box.css'

export interface Slide {
  title: string
  /** Where all stand on the page, in place of the title; null for one that goes with the one before. */
  heading?: string | null
  className?: string
  content: ReactNode
}

/** In px: a finger that moves less far changes nothing. */
const SHORTEST_SWIPE = 50

/**
 * On the phone one slide at a time, under the tabs of all; a swipe leads on, from the last to the first
 * too. Where there is room they all stand on the page, each under its title.
 */
export function SlideBox({ slides }: { slides: readonly Slide[] }) {
  const box = useRef<HTMLDivElement>(null)
  const [shown, setShown] = useState({ index: 0, side: 0 })
  const [offset, setOffset] = useState(0)
  const count = slides.length
  const current = Math.min(shown.index, count - 1)
  const latest = useLatest({ current, count })

  useEffect(() => {
    if (count < 2 || !box.current) return
    return recognizePans(box.current, {
      onStart() {},
      onMove: setOffset,
      onEnd(distance) {
        setOffset(0)
        if (Math.abs(distance) < SHORTEST_SWIPE) return
        const side = distance < 0 ? 1 : -1
        const { current, count } = latest.current
        setShown({ index: (current + side + count) % count, side })
      },
    })
  }, [count, latest])

  return (
    <div ref={box} className={clsx('SlideBox', count > 1 && 'SlideBox_tabbed')}>
      <div className="SlideBox__tabs">
        <ViewTabs
          tabs={slides.map(({ title }, index) => ({
            label: title,
            isActive: index === current,
            onClick: () => setShown({ index, side: Math.sign(index - current) }),
          }))}
        />
      </div>
      {slides.map(({ title, heading = title, className, content }, index) => (
        <section
          key={title}
          className={clsx(
            'SlideBox__slide',
            index === current && 'SlideBox__slide_current',
            className,
          )}
          style={{ '--slide-side': shown.side, '--slide-offset': `${offset}px` } as CSSProperties}
        >
          {heading && <h3 className="label">{heading}</h3>}
          {content}
        </section>
      ))}
    </div>
  )
}
