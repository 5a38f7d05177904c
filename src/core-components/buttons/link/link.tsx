import { clsx } from 'clsx'
import { type MouseEvent, type ReactNode, useEffect, useState } from 'react'
import { pressable } from '~/core-components/buttons/pressable'
import { useTimer } from '~/core-components/helpers'
import { buildLogger } from '~/core-utilities/logging/logger'
import { type RouteParams, type RouterState, stateGo, stateIncludes } from '~/platform/router-store'
import { useStoreContext } from '~/state/components/fuse'
import './link.css'

const logger = buildLogger('app/components')

const ACTIVATED = 'Link_activated'

export interface LinkProps<Param = unknown> {
  /** The route state that it leads to. */
  to?: string
  toParams?: RouteParams
  /** It is active while the page lies in this state; `to` when absent. */
  activeStateName?: string
  /** Stands above what the route says: for a link that shows a part of its page. */
  isActive?: boolean
  /** The router's slice of the store. */
  navState?: Pick<RouterState, 'currentState'>
  className?: string
  activeClassName?: string
  /** Carried for a moment after a click, so that a tap shows before the page changes. */
  activatedClassName?: string
  activatedDuration?: number
  title?: string
  onClick?(event: MouseEvent<HTMLElement>, bindParam?: Param): unknown
  bindParam?: Param
  children?: ReactNode
}

/** Leads to a page of the app, and shows whether that page is the current one. */
export function Link<Param>({
  to,
  toParams,
  activeStateName = to,
  isActive: isMarked,
  navState,
  className,
  activeClassName,
  activatedClassName = ACTIVATED,
  activatedDuration = 100,
  title,
  onClick,
  bindParam,
  children,
}: LinkProps<Param>) {
  const { dispatch } = useStoreContext()
  const [isActivated, setIsActivated] = useState(false)
  const moment = useTimer()
  const isActive =
    isMarked ?? Boolean(activeStateName && navState && stateIncludes(navState, activeStateName))
  const looksActive = isActive || (isActivated && activatedClassName === ACTIVATED)

  // biome-ignore lint/correctness/useExhaustiveDependencies: told once, when the link is made
  useEffect(() => {
    if (isMarked === undefined && activeStateName && !navState)
      logger.warn(`Link provided active state "${activeStateName}" but is missing prop navState!`)
  }, [])

  const click = (event: MouseEvent<HTMLElement>) => {
    if (to) dispatch(toParams ? stateGo(to, toParams) : stateGo(to))
    if (bindParam === undefined) onClick?.(event)
    else onClick?.(event, bindParam)
    if (moment.isRunning()) return
    setIsActivated(true)
    moment.start(activatedDuration, () => setIsActivated(false))
  }

  return (
    // biome-ignore lint/a11y: `pressable` gives it a role and a key
    <div
      {...pressable(true)}
      className={clsx(
        'Link',
        className,
        looksActive && activeClassName,
        isActivated && activatedClassName,
      )}
      title={title}
      aria-current={isActive ? 'page' : undefined}
      onClick={click}
    >
      {children}
    </div>
  )
}
