/*
 * Draws the page header with a Save button and, when asked for, a search box. The outer component
 * joins the caller's props with a stream of breadcrumbs, so a change of either renders the view
 * again. Saving and search text go back to the caller through callbacks.
 */
import { clsx } from 'clsx'
import { combineLatest, map } from 'rxjs'
import { buildBreadcrumbPath$ } from '~/app/navigation/breadcrumb-links'
import { Button } from '~/core-components/buttons/button'
import { PageHeader, type PageHeaderProps } from '~/core-components/page/frame'
import { FilterInput, useSharedSearch } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { TaskType } from '~/tasks/task-type'

/**
 * Leaves out breadcrumbPath, which the outer component adds for the view.
 */
interface ManageAssetsHeaderProps extends Pick<PageHeaderProps, 'onGoBack'> {
  /**
   * Without it the search box is missing both from the header and from the mobile block.
   */
  showFilter?: boolean
  /** Only then saving is the main action. */
  hasChanges?: boolean
  onClickSave?(): unknown
  onFilterChange?(text: string): void
}

const ProjectViewManageAssetsHeaderView = ({
  showFilter,
  hasChanges,
  breadcrumbPath,
  onGoBack,
  onClickSave,
  onFilterChange,
}: ManageAssetsHeaderProps & Pick<PageHeaderProps, 'breadcrumbPath'>) => {
  // The hook runs on each render, with the condition inside its argument, because React needs the
  // same order of hooks every time. Its one result is placed twice, in the header and in the
  // mobile block.
  const filter = useSharedSearch(
    showFilter && <FilterInput searchOnly onChangeDebounce={450} onFilterChange={onFilterChange} />,
  )
  return (
    <>
      <PageHeader
        className="LegacyHeader"
        title={<I18nMessage message="projects.assets.manage.header.label" />}
        breadcrumbPath={breadcrumbPath}
        showBackButton
        onGoBack={onGoBack}
        filterComponent={filter}
        headerRightContent={
          <Button
            className={clsx('button', hasChanges && 'button-primary')}
            label={<I18nMessage message="default.button.save.label" />}
            onClick={() => onClickSave?.()}
          />
        }
      />
      {filter && <div className="Page__mobileFilter">{filter}</div>}
    </>
  )
}

/** Saves which assets a project has, and searches among them. */
export const ProjectViewManageAssetsHeader = fuse<
  ManageAssetsHeaderProps,
  ManageAssetsHeaderProps & Pick<PageHeaderProps, 'breadcrumbPath'>
>(
  (state$) => (props$) =>
    combineLatest([props$, buildBreadcrumbPath$({ state$, taskType: TaskType.TEMPLATE })]).pipe(
      map(([props, breadcrumbPath]) => ({ ...props, breadcrumbPath })),
    ),
)(ProjectViewManageAssetsHeaderView)
