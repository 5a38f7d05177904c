/*
 * Draws a row whose content moves aside over buttons at either end. Pans, focus, presses and
 * touches beside the buttons go to one SwipeMachine, which measures the row through the content
 * element and answers with a place and an open side. These are kept as state, and offset, widths
 * and cover are drawn from them. The machine outlives redraws, so it reads the current props
 * through a ref. Effects attach the listeners and take them off again.
 */
import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { useLatest, useWhenHidden } from '~/core-components/helpers'
import { recognizePans } from '~/platform/pan-gesture'
import { type SwipeButton, SwipeButtons } from './swipe-buttons'
import { getWidths, type Side, type SwipePlace } from './swipe-geometry'
import { watchTouchesBeside } from './swipe-listeners'
import { SwipeMachine } from './swipe-machine'
import './swipeout.css'

export interface SwipeoutProps extends ComponentProps<'div'> {
  /** Revealed by dragging the content to the right. */
  left?: readonly SwipeButton[]
  /**
   * Revealed by dragging the content to the left.
   */
  right?: readonly SwipeButton[]
  /** Any button closes the row. */
  autoClose?: boolean
  /**
   * Pans are ignored and the buttons can't be reached by the Tab key.
   */
  disabled?: boolean
  /**
   * Told when a closed row opens, not when an open one is opened again or at its other side.
   */
  onOpen?(): void
  onClose?(): void
  /** Begins every class of the row. */
  prefixCls?: string
}

/**
 * Drawn until the machine first places the row, so nothing is measured before that.
 */
const CLOSED: SwipePlace & { side: Side | null } = {
  row: 0,
  offset: 0,
  left: 0,
  right: 0,
  side: null,
}

/** A row whose content is dragged aside to reveal buttons. */
export function Swipeout(props: SwipeoutProps) {
  const {
    left = [],
    right = [],
    autoClose = false,
    disabled = false,
    onOpen,
    onClose,
    prefixCls = 'Swipeout',
    className = prefixCls,
    children,
    ...rest
  } = props
  const content = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState(CLOSED)
  // The machine and the pan listeners are made once and would otherwise keep the props of that
  // first draw.
  const latest = useLatest({ left, right, disabled, onOpen, onClose })
  const [machine] = useState(
    () =>
      new SwipeMachine({
        measure: () =>
          getWidths(
            content.current?.offsetWidth ?? 0,
            latest.current.left.length,
            latest.current.right.length,
          ),
        // The side stays null while a closed row is being dragged, and is set when it comes to
        // rest open.
        draw: (next, side) => setPlace({ ...next, side }),
        onOpen: () => latest.current.onOpen?.(),
        onClose: () => latest.current.onClose?.(),
      }),
  )
  const hasButtons = left.length + right.length > 0
  const isOpen = Boolean(place.side)

  useEffect(() => {
    // A row without buttons draws no content element to listen to. When buttons arrive, hasButtons
    // changes and the effect runs again.
    if (!hasButtons || !content.current) return
    const unlessDisabled =
      <Args extends unknown[]>(act: (...args: Args) => void) =>
      (...args: Args) => {
        // Asked at each notice, so switching the row off or on needs no new recognizer.
        if (!latest.current.disabled) act(...args)
      }
    const stop = recognizePans(content.current, {
      onStart: unlessDisabled(() => machine.startPan()),
      onMove: unlessDisabled((distance) => machine.movePan(distance)),
      onEnd: unlessDisabled((distance) => machine.endPan(distance)),
    })
    return () => {
      stop()
      // Clears the timers, so that no close is drawn after the row is gone.
      machine.end()
    }
  }, [machine, latest, hasButtons])

  // Listens on the body while the row is open; the returned function takes the listeners off when
  // it closes or unmounts.
  useEffect(() => {
    if (!isOpen) return
    return watchTouchesBeside(
      (target) => Boolean(target.closest(`[class*="${prefixCls}-actions"]`)),
      () => machine.requestClose(),
    )
  }, [machine, isOpen, prefixCls])

  // Closes at once, without the delay of requestClose. A closed row is left alone.
  useWhenHidden(content, () => {
    if (isOpen) machine.close()
  })

  // Uses the given class as it is: the default taken from the prefix belongs to rows with buttons.
  if (!hasButtons)
    return (
      <div {...rest} className={props.className}>
        {children}
      </div>
    )

  // The pane is as wide as what the drag reveals: content at -60 gives the right pane 60 px and
  // the left one 0.
  const renderButtons = (side: Side, buttons: readonly SwipeButton[]) =>
    buttons.length > 0 && (
      <SwipeButtons
        side={side}
        buttons={buttons}
        prefixCls={prefixCls}
        width={place[side]}
        disabled={disabled}
        onFocus={() => machine.open(side)}
        onBlur={() => machine.requestClose()}
        onPress={() => autoClose && machine.requestClose()}
      />
    )
  const transform = `translateX(${place.offset}px)`

  return (
    <div {...rest} className={className}>
      {/* biome-ignore lint/a11y: covers what lies aside; the keyboard closes the row by leaving it */}
      <div
        className={`${prefixCls}-cover`}
        style={{ display: place.offset ? 'block' : 'none', width: place.row, transform }}
        onClick={(event) => {
          // The cover lies inside the row, whose own onClick would otherwise hear this click.
          event.stopPropagation()
          machine.requestClose()
        }}
      />
      {renderButtons('left', left)}
      {renderButtons('right', right)}
      <div ref={content} className={`${prefixCls}-content`} style={{ transform }}>
        {children}
      </div>
    </div>
  )
}
