/*
 * Draws the top of the data tag pages: title, breadcrumbs, back button, a filter input and up to
 * three actions. The exported component wraps a plain view in a stream that joins the given props
 * with the links of the organization and the asset, so a change in one of them gives the view new
 * props. As combineLatest waits for a first value from each source, the view gets nothing before
 * both links have been told once. A link without an id is dropped from the path, which may then
 * hold one entry or none.
 */
import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { combineLatest, map } from 'rxjs'
import { buildAssetLink$, buildOrganizationLink$ } from '~/app/navigation/breadcrumb-links'
import { Button } from '~/core-components/buttons/button'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { PageHeader, type PageHeaderProps } from '~/core-components/page/frame'
import { FilterInput, useSharedSearch } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'

type Handler = (event: MouseEvent) => unknown

/**
 * The breadcrumb path is left out, since the stream below derives it from the state and would
 * replace a given one.
 */
interface DataTagsHeaderProps extends Pick<PageHeaderProps, 'title' | 'onGoBack'> {
  /** Only then saving is the main action. */
  hasChanges?: boolean
  onFilterChange?(text: string): void
  /**
   * A button is drawn only if its handler is given, so a page picks its actions by what it passes.
   */
  onClickCreate?: Handler
  onClickSave?: Handler
  onClickOptions?: Handler
}

const DataTagsHeaderView = ({
  title,
  breadcrumbPath,
  onGoBack,
  hasChanges,
  onFilterChange,
  onClickCreate,
  onClickSave,
  onClickOptions,
}: DataTagsHeaderProps & Pick<PageHeaderProps, 'breadcrumbPath'>) => {
  // One element for two places: it is rendered in the header and again in the mobile block below.
  const filter = useSharedSearch(<FilterInput searchOnly onFilterChange={onFilterChange} />)
  return (
    <>
      <PageHeader
        title={title}
        breadcrumbPath={breadcrumbPath}
        showBackButton
        onGoBack={onGoBack}
        filterComponent={filter}
        headerRightContent={
          <>
            {onClickCreate && (
              <Button
                className="button button-primary button-floating"
                icon="Plus"
                label={<I18nMessage message="data.tags.create.header.label" />}
                onClick={onClickCreate}
              />
            )}
            {onClickSave && (
              <Button
                className={clsx('button', hasChanges && 'button-primary')}
                label={<I18nMessage message="default.button.save.label" />}
                onClick={onClickSave}
              />
            )}
            {onClickOptions && <OptionsButton onClick={onClickOptions} />}
          </>
        }
      />
      <div className="Page__mobileFilter">{filter}</div>
    </>
  )
}

/** Of the pages of data tags, which belong to the current asset. */
export const DataTagsHeader = fuse<
  DataTagsHeaderProps,
  DataTagsHeaderProps & Pick<PageHeaderProps, 'breadcrumbPath'>
>(
  (state$) => (props$) =>
    combineLatest([props$, buildOrganizationLink$(state$), buildAssetLink$(state$)]).pipe(
      // An address alone makes no asset the current one.
      map(([props, ...path]) => ({ ...props, breadcrumbPath: path.filter(({ id }) => id) })),
    ),
)(DataTagsHeaderView)
