import { clsx } from 'clsx'
import type { HTMLAttributes, ReactNode } from 'react'
import { ViewMode } from '~/core-components/enums'
import { MeasuredChatView } from '~/core-components/page/scroll-pane'
import { LoadMoreComponent } from '~/core-components/page/status-overlay'
import { useSharedSearch } from '~/core-components/searching/search-box/search-text'
import { PageHeader, type PageHeaderProps } from './page-header'
import { partsOf } from './parts'
import './page.css'

interface PageProps extends PageHeaderProps {
  /** The tabs under the header: a `NavigationBar`. */
  navBarContent?: ReactNode
  /** What else stays in place above the content, in a line of 60 px. */
  toolbarContent?: ReactNode
  /** Scrolls away above the content. */
  bannerContent?: ReactNode
  /** Stays at the foot of the page: the buttons of a form. */
  footerContent?: ReactNode
  /** How wide the content grows: a list or a grid, a form or settings, or as wide as the page. */
  width?: 'list' | 'form' | 'full'
  /** False where the content scrolls by itself. */
  useScroll?: boolean
  /** Of the list that the page shows. */
  mode?: ViewMode
  onLoadMore?(): unknown
  /** How near its end the content asks for more, in px. */
  scrollLoadThreshold?: number
  scrollAreaProps?: HTMLAttributes<HTMLElement>
  children?: ReactNode
}

/** The frame of a page: its bars stay in place, its content scrolls between them. */
export function Page({
  block,
  className,
  navBarContent,
  toolbarContent,
  bannerContent,
  footerContent,
  width = 'list',
  useScroll = true,
  mode,
  onLoadMore,
  scrollLoadThreshold = 50,
  scrollAreaProps,
  children,
  ...header
}: PageProps) {
  const part = partsOf(block)
  const filterComponent = useSharedSearch(header.filterComponent)
  const content = (
    <div className={clsx(part('content'), `Page__content_${width}`)}>
      {bannerContent && <div className={part('banner')}>{bannerContent}</div>}
      {children}
    </div>
  )
  const renderScrollArea = () => (
    <main {...scrollAreaProps} className={clsx(part('scrollArea'), scrollAreaProps?.className)}>
      {onLoadMore ? (
        <MeasuredChatView
          className={part('scroll')}
          scrollLoadThreshold={scrollLoadThreshold}
          usePropLoading
          isInfiniteLoading={mode === ViewMode.LOADING_MORE}
          loadingSpinnerDelegate={mode && <LoadMoreComponent mode={mode} />}
          onInfiniteLoad={onLoadMore}
        >
          {content}
        </MeasuredChatView>
      ) : (
        <div className={part('scroll')}>{content}</div>
      )}
    </main>
  )
  return (
    <div className={clsx('Page', block, className)}>
      <PageHeader block={block} {...header} filterComponent={filterComponent} />
      {navBarContent && <div className={part('navBar')}>{navBarContent}</div>}
      {filterComponent && <div className={part('mobileFilter')}>{filterComponent}</div>}
      {toolbarContent && <div className={part('toolbar')}>{toolbarContent}</div>}
      {useScroll ? renderScrollArea() : <main className="Page__ownScroll">{children}</main>}
      {footerContent && <footer className={part('footer')}>{footerContent}</footer>}
    </div>
  )
}
