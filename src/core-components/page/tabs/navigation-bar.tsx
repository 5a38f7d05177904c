import { clsx } from 'clsx'
import { type ComponentType, type ReactNode, useLayoutEffect, useRef } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import type { RouterState } from '~/platform/router-store'
import { fuse } from '~/state/components/fuse'
import './navigation-bar.css'

/** What every tab takes that is a `Link`. */
export const navigationBarLinkProps = {
  className: 'NavigationBar__link',
  activeClassName: 'NavigationBar__link_active',
  activatedClassName: 'NavigationBar__link_activated',
} as const

/** The tabs under a page's header. Where they find no room they scroll, the current one into sight. */
export function NavigationBar({
  className,
  children,
}: {
  className?: string
  children: ReactNode
}) {
  const bar = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    const current = bar.current?.querySelector<HTMLElement>('.NavigationBar__link_active')
    if (!bar.current || !current) return
    const { offsetLeft, offsetWidth } = current
    const { scrollLeft, clientWidth } = bar.current
    if (offsetLeft < scrollLeft) bar.current.scrollLeft = offsetLeft
    else if (offsetLeft + offsetWidth > scrollLeft + clientWidth)
      bar.current.scrollLeft = offsetLeft + offsetWidth - clientWidth
  })
  return (
    <nav ref={bar} className={clsx('NavigationBar', className)}>
      {children}
    </nav>
  )
}

/** Tells a bar where the app is, so that its links can mark themselves. */
export const NavigationBarHOC = <Props extends object>(
  Bar: ComponentType<Props & { navState: RouterState }>,
) =>
  fuse<Props, Props & { navState: RouterState }>(
    (state$) => (props$) =>
      combineLatest([
        props$,
        state$.pipe(
          map(({ router }) => router),
          distinctUntilChanged(),
        ),
      ]).pipe(map(([props, navState]) => ({ ...props, navState }))),
  )(Bar)
