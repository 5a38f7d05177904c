import { clsx } from 'clsx'
import { type ComponentType, useCallback, useEffect, useRef, useState } from 'react'
import { FRAME, getWindowWidth, throttleLast, windowResizes$ } from '~/core-utilities/window-size'
import type { Wrapped } from './injected'

interface Widths {
  /** Of the parent element, in px; absent until it is known. */
  availableWidth?: number
  windowWidth: number
}

interface AvailableWidthOptions {
  /** Puts the component's own class on the block around it too. */
  usePropsClassName?: boolean
  wrapperClassName?: string
  throttleTime?: number
}

/** Tells a component how much room its parent has for it. */
export function withAvailableWidth<Props extends object>(
  WrappedComponent: ComponentType<Props>,
  { usePropsClassName = false, wrapperClassName, throttleTime = FRAME }: AvailableWidthOptions = {},
) {
  return function WithAvailableWidth(props: Wrapped<Props, Widths> & { className?: string }) {
    const [widths, setWidths] = useState<Widths>(() => ({ windowWidth: getWindowWidth() }))
    const container = useRef<HTMLElement>(null)

    const measure = useCallback(() => {
      const availableWidth = container.current?.offsetWidth
      // A page in the background has no width. It is measured again when it comes back.
      if (availableWidth === 0) return
      const windowWidth = getWindowWidth()
      setWidths((known) =>
        known.availableWidth === availableWidth && known.windowWidth === windowWidth
          ? known
          : { availableWidth, windowWidth },
      )
    }, [])

    useEffect(() => {
      const resizing = windowResizes$.pipe(throttleLast(throttleTime)).subscribe(measure)
      const observer = new ResizeObserver(measure)
      if (container.current) observer.observe(container.current)
      return () => {
        resizing.unsubscribe()
        observer.disconnect()
      }
    }, [measure])

    const attach = useCallback(
      (element: HTMLElement | null) => {
        if (!element?.parentElement) return
        container.current = element.parentElement
        measure()
      },
      [measure],
    )
    return (
      <div ref={attach} className={clsx(wrapperClassName, usePropsClassName && props.className)}>
        <WrappedComponent {...({ ...widths, ...props } as unknown as Props)} />
      </div>
    )
  }
}
