import { clsx } from 'clsx'
import {
  type MouseEvent,
  memo,
  type ReactElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useTimer } from '~/core-components/helpers'
import { buildLogger } from '~/core-components/logger'
import { Spinner, type SpinnerStyle } from '~/core-components/marks/spinner'
import { buildPlaceHolder, holdsPlaceByItself } from './hold-place'
import './measured-chat-view.css'

const logger = buildLogger('scroll-pane')

export interface MeasuredChatViewProps {
  /** Whether anything is loaded is the caller's decision. */
  onInfiniteLoad(event?: MouseEvent): unknown
  /** Starts at the bottom and loads at the top, as a chat does. */
  flipped?: boolean
  /** How near its loading end the pane asks for more, in px. */
  scrollLoadThreshold?: number
  /** Whether a page loads is told by `isInfiniteLoading`, not by the promise of `onInfiniteLoad`. */
  usePropLoading?: boolean
  isInfiniteLoading?: boolean
  loadingSpinnerDelegate?: ReactNode
  className?: string
  /** For rows that cannot be pressed: the keyboard reaches the pane itself, to scroll it. */
  takesFocus?: boolean
  useSmoothScrollingWrapper?: boolean
  /** Changes nothing. */
  autoScroll?: boolean
  /** More is asked for by pressing this instead of by scrolling. */
  loadMoreButton?: ReactNode
  showLoadMoreButton?: boolean
  loadMoreClassName?: string
  loadMoreSpinner?: SpinnerStyle
  children: ReactElement
}

/** Runs the loader that a pane was given, and says whether it still runs. */
function useOwnLoading() {
  const [isLoading, setIsLoading] = useState(false)
  const isRunning = useRef(false)
  const mark = (next: boolean) => {
    isRunning.current = next
    setIsLoading(next)
  }
  return {
    isLoading,
    async run(load: () => unknown) {
      if (isRunning.current) return
      mark(true)
      try {
        await load()
      } catch (err) {
        logger.warn({ err }, 'A further page could not be loaded')
      } finally {
        mark(false)
      }
    },
  }
}

/**
 * A pane that asks for more when it is scrolled near its end, and for as long as what it holds is too
 * short to be scrolled, or ends where its reader is.
 */
export const MeasuredChatView = memo(function MeasuredChatView({
  onInfiniteLoad,
  flipped = false,
  scrollLoadThreshold = 10,
  usePropLoading = false,
  isInfiniteLoading = false,
  loadingSpinnerDelegate,
  className = '',
  takesFocus = false,
  useSmoothScrollingWrapper = true,
  loadMoreButton,
  showLoadMoreButton = false,
  loadMoreClassName,
  loadMoreSpinner = 'spiral',
  children,
}: MeasuredChatViewProps) {
  const view = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const place = useRef<ReturnType<typeof buildPlaceHolder>>(null)
  const scrollTop = useRef(0)
  const measured = useRef('')
  const request = useTimer()
  const own = useOwnLoading()
  const isLoading = usePropLoading ? isInfiniteLoading : own.isLoading
  const ask = () => (usePropLoading ? onInfiniteLoad() : own.run(onInfiniteLoad))

  const isNearEnd = ({ scrollTop: top, clientHeight, scrollHeight }: HTMLElement) =>
    !loadMoreButton && (flipped ? top : scrollHeight - clientHeight - top) <= scrollLoadThreshold

  const askWhenShort = useEffectEvent(() => {
    const viewHeight = view.current?.clientHeight ?? 0
    const contentHeight = content.current?.offsetHeight ?? 0
    const next = `${isInfiniteLoading} ${viewHeight} ${contentHeight}`
    if (!view.current || next === measured.current) return
    measured.current = next
    // A page may bring nothing that the list shows: whoever waits at its end cannot scroll on.
    const isShort = contentHeight < viewHeight || (usePropLoading && isNearEnd(view.current))
    if (!isInfiniteLoading && contentHeight > 0 && isShort) request.start(0, ask)
  })

  useLayoutEffect(() => {
    if (!view.current || !content.current) return
    if (flipped || !holdsPlaceByItself)
      place.current = buildPlaceHolder(view.current, content.current, flipped)
    place.current?.restore()
    const observer = new ResizeObserver(() => {
      // A page in the background has no height, and nothing to say.
      if (!view.current?.clientHeight) return
      place.current?.restore()
      askWhenShort()
    })
    observer.observe(view.current)
    observer.observe(content.current)
    return () => observer.disconnect()
  }, [flipped])

  // The sign of a load comes and goes beside the content, and what was loaded shows in the same step:
  // whoever reads at that end shall neither be moved nor taken for somebody who wants yet more.
  // biome-ignore lint/correctness/useExhaustiveDependencies: both ends of a load move the content
  useLayoutEffect(() => place.current?.restore(), [isLoading])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of a load is a reason to ask
  useEffect(() => askWhenShort(), [isInfiniteLoading])

  const scroll = () => {
    if (!view.current?.clientHeight) return
    const { scrollTop: top } = view.current
    place.current?.remember()
    if (top === scrollTop.current) return
    scrollTop.current = top
    if (!isLoading && isNearEnd(view.current)) ask()
  }

  const parts = [
    <div key="content" ref={content} className="MeasuredChatView__content">
      {children}
    </div>,
    loadMoreButton &&
      showLoadMoreButton &&
      (isInfiniteLoading ? (
        <div key="more" className="MeasuredChatView__spinner">
          <Spinner name={loadMoreSpinner} />
        </div>
      ) : (
        <button key="more" type="button" className={loadMoreClassName} onClick={onInfiniteLoad}>
          {loadMoreButton}
        </button>
      )),
    <div key="loading">{isLoading && !loadMoreButton && loadingSpinnerDelegate}</div>,
  ]
  if (flipped) parts.reverse()

  return (
    <div
      ref={view}
      className={clsx('MeasuredChatView', flipped && 'MeasuredChatView_flipped', className)}
      tabIndex={takesFocus ? 0 : undefined}
      onScroll={scroll}
    >
      {useSmoothScrollingWrapper ? <div>{parts}</div> : parts}
    </div>
  )
})
