import { clsx } from 'clsx'
import { map, type Observable } from 'rxjs'
import { IconButton } from '~/core-components/buttons/button'
import { I18nComponent } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import type { StoreService } from '~/state/store/store-service'
import { showManageAccess } from './actions'

interface WithTarget {
  /** A project or task. Without one, the handler does nothing. */
  target?: object | null
}

interface ManageAccessFace {
  title: string
  className?: string
  onShowManageAccess(): void
}

/** Adds the handler that opens the dialog to the properties of any component that has a target. */
export const ManageAccessStreamedComponent =
  <Props extends WithTarget>(_state$: unknown, dispatch: StoreService['dispatch']) =>
  (props$: Observable<Props>) =>
    props$.pipe(
      map((props) => ({
        ...props,
        onShowManageAccess() {
          const { target } = props
          if (target) dispatch(showManageAccess({ target }))
        },
      })),
    )

export const BaseManageAccessView = ({
  title,
  className,
  onShowManageAccess,
}: ManageAccessFace) => (
  <IconButton
    className={clsx('BaseButton IconButton', className)}
    icon="Personnel"
    title={title}
    onClick={onShowManageAccess}
  />
)

export const ManageAccessView = I18nComponent(BaseManageAccessView, [
  { prop: 'title', code: 'icon.manageAccess.title' },
])

/** The icon that opens the dialog. */
export const ManageAccessContainer = fuse<
  WithTarget & Pick<ManageAccessFace, 'className'>,
  Omit<ManageAccessFace, 'title'>
>(ManageAccessStreamedComponent)(ManageAccessView)
