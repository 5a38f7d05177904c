/*
 * Lays out the common frame of the choice lists: a banner with heading, description and filter,
 * and the list itself as children below it. The view holds no state and passes mode, onLoadMore
 * and the header buttons straight to Page. I18nComponent wraps it to supply the two translated
 * titles.
 */
import type { MouseEvent, ReactNode } from 'react'
import { IconButton } from '~/core-components/buttons/button'
import type { ViewMode } from '~/core-components/enums'
import { Page } from '~/core-components/page/frame'
import { I18nComponent } from '~/core-utilities/i18n'
import './app-navigation-layout.css'

interface AppNavigationLayoutProps {
  className?: string
  /**
   * The back button is rendered only when this is set; onClickBack alone shows nothing.
   */
  showBack?: boolean
  onClickBack?(event: MouseEvent): unknown
  headerLabelContent: ReactNode
  headerDescriptionContent: ReactNode
  filterComponent: ReactNode
  /** The buttons at the right of the page's header. */
  viewHeaderContent?: ReactNode
  mode?: ViewMode
  onLoadMore?(): void
  children?: ReactNode
}

/**
 * The view needs these two texts, but the screens don't pass them: they are filled in from the
 * message codes given to I18nComponent.
 */
interface AppNavigationLayoutFace extends AppNavigationLayoutProps {
  title: string
  backTitle: string
}

const AppNavigationLayoutView = ({
  className,
  title,
  backTitle,
  showBack,
  onClickBack,
  headerLabelContent,
  headerDescriptionContent,
  filterComponent,
  viewHeaderContent,
  mode,
  onLoadMore,
  children,
}: AppNavigationLayoutFace) => (
  <Page
    block="AppNavigation"
    className={className}
    title={title}
    headerRightContent={viewHeaderContent}
    mode={mode}
    onLoadMore={onLoadMore}
    bannerContent={
      <>
        <h2 className="AppNavigation__heading">
          {showBack && <IconButton icon="Back" title={backTitle} onClick={onClickBack} />}
          {headerLabelContent}
        </h2>
        <p className="AppNavigation__description">{headerDescriptionContent}</p>
        <div className="AppNavigation__filter">{filterComponent}</div>
      </>
    }
  >
    {children}
  </Page>
)

/** The frame of the lists in which a member chooses where to work. */
export const AppNavigationLayout = I18nComponent(AppNavigationLayoutView, [
  { prop: 'title', code: 'navigation.header.title' },
  { prop: 'backTitle', code: 'default.back.label' },
])
