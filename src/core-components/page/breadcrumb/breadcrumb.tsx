import { type MouseEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { withAvailableWidth } from '~/core-components/page/layout'
import type { NavigationBreadcrumbPath } from './breadcrumb-type'
import { NavigationBreadcrumbView } from './breadcrumb-view'

interface NavigationBreadcrumbProps {
  className?: string
  /** From the top down; absent while it is not known yet. */
  path?: readonly NavigationBreadcrumbPath[] | null
  /** Of the element around it, in px. */
  availableWidth?: number
}

/** Whether the whole row would fill all the room it has. Worked out before anybody sees it. */
function useIsFull({ path, availableWidth }: NavigationBreadcrumbProps) {
  const container = useRef<HTMLDivElement>(null)
  const [measured, setMeasured] = useState<NavigationBreadcrumbProps & { isFull: boolean }>()
  useLayoutEffect(() => {
    const width = container.current?.clientWidth
    setMeasured({ path, availableWidth, isFull: width === availableWidth })
  }, [path, availableWidth])
  // The row is drawn whole again to measure it anew.
  const isKnown = measured && measured.path === path && measured.availableWidth === availableWidth
  return { container, isFull: Boolean(isKnown && measured.isFull) }
}

/**
 * Opens with its button; a click or a touch anywhere else closes it. What it holds is there until its
 * click: after the touch alone that would hit what lies beneath.
 */
function useDropdown() {
  const [showDropdown, setShowDropdown] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (!showDropdown) return
    const closeElsewhere = ({ type, target }: Event) => {
      const kept = type === 'touchend' ? button.current?.parentElement : button.current
      if (!kept?.contains(target as Node)) setShowDropdown(false)
    }
    const closeOnEscape = ({ key }: KeyboardEvent) => key === 'Escape' && setShowDropdown(false)
    const listening = new AbortController()
    // Ahead of buttons that keep their clicks to themselves.
    const options = { capture: true, signal: listening.signal }
    document.addEventListener('click', closeElsewhere, options)
    document.addEventListener('touchend', closeElsewhere, options)
    document.addEventListener('keydown', closeOnEscape, options)
    return () => listening.abort()
  }, [showDropdown])
  return {
    showDropdown,
    setEllipsisButtonRef: button,
    onClickEllipsis(event: MouseEvent) {
      event.preventDefault()
      event.stopPropagation()
      setShowDropdown((isShown) => !isShown)
    },
  }
}

const BaseNavigationBreadcrumb = ({ path, availableWidth }: NavigationBreadcrumbProps) => {
  const { container, isFull } = useIsFull({ path, availableWidth })
  return (
    <div ref={container} className="NavigationBreadcrumb__container">
      <NavigationBreadcrumbView {...useDropdown()} path={path} isFull={isFull} />
    </div>
  )
}

/** Where a page lies: the records above it, each leading there. What finds no room stands behind "…". */
export const NavigationBreadcrumb = withAvailableWidth(BaseNavigationBreadcrumb, {
  usePropsClassName: true,
  wrapperClassName: 'NavigationBreadcrumb',
})
