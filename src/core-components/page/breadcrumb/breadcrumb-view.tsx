import { clsx } from 'clsx'
import { Fragment, type MouseEvent, type ReactNode, type Ref } from 'react'
import { Button } from '~/core-components/buttons/button'
import { Link } from '~/core-components/buttons/link'
import { Spinner } from '~/core-components/marks/spinner'
import { I18nComponent } from '~/core-utilities/i18n'
import type { BreadcrumbType, NavigationBreadcrumbPath } from './breadcrumb-type'
import './breadcrumb.css'

interface NavigationBreadcrumbFace extends Record<BreadcrumbType, string> {
  path?: readonly NavigationBreadcrumbPath[] | null
  /** There is no room for all of it. */
  isFull: boolean
  showDropdown: boolean
  setEllipsisButtonRef: Ref<HTMLButtonElement>
  onClickEllipsis(event: MouseEvent): void
}

const Crumb = ({ crumb, block }: { crumb: NavigationBreadcrumbPath; block: string }) => (
  <Link
    to={crumb.to}
    toParams={crumb.toParams}
    isActive={false}
    className={block}
    activeClassName={`${block}_active`}
    activatedClassName={`${block}_activated`}
  >
    {crumb.label}
  </Link>
)

const BaseNavigationBreadcrumbView = (props: NavigationBreadcrumbFace) => {
  const { isFull, showDropdown } = props
  if (!props.path) return <Spinner name="dots" className="NavigationBreadcrumb__placeholder" />
  // Without a network some names never come.
  const path = props.path.filter(({ label }) => label)

  const renderCrumb = (crumb?: NavigationBreadcrumbPath) =>
    crumb && <Crumb crumb={crumb} block="NavigationBreadcrumb__link" />
  const renderEllipsis = () => (
    <div className="NavigationBreadcrumb__ellipsisWrapper">
      <Button
        className="NavigationBreadcrumb__ellipsis"
        label="…"
        aria-label={path.map(({ label }) => label).join(', ')}
        setButtonRef={props.setEllipsisButtonRef}
        aria-expanded={showDropdown}
        onClick={props.onClickEllipsis}
      />
      <div className="NavigationBreadcrumb__dropdown__wrapper">
        <div
          className={clsx(
            'NavigationBreadcrumb__dropdown',
            showDropdown && 'NavigationBreadcrumb__dropdown_show',
          )}
        >
          {path.map((crumb, index) => (
            <div key={crumb.id ?? index}>
              <div className="NavigationBreadcrumb__dropdown__label">
                {crumb.type && props[crumb.type]}
              </div>
              <Crumb crumb={crumb} block="NavigationBreadcrumb__dropdown__link" />
            </div>
          ))}
        </div>
      </div>
    </div>
  )

  const isSingle = path.length < 2
  const pieces: ReactNode[] = [
    (isSingle || !isFull) && renderCrumb(path[0]),
    !isSingle && (isFull || path.length > 2) && renderEllipsis(),
    !isSingle && renderCrumb(path.at(-1)),
  ].filter(Boolean)
  return pieces.map((piece, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces have no other name than their place
    <Fragment key={index}>
      {index > 0 && <span className="NavigationBreadcrumb__separator"> / </span>}
      {piece}
    </Fragment>
  ))
}

export const NavigationBreadcrumbView = I18nComponent(BaseNavigationBreadcrumbView, [
  { code: 'navigation.organization.label', prop: 'organization' },
  { code: 'navigation.project.label', prop: 'project' },
  { code: 'navigation.asset.label', prop: 'asset' },
  { code: 'navigation.task.label', prop: 'task' },
  { code: 'navigation.requirement.label', prop: 'requirement' },
])
