import { distinctUntilChanged, map } from 'rxjs'
import { getRouter } from '~/app/navigation/selectors'
import { PageHeader } from '~/core-components/page/frame'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'

/** The header of pages that bring none of their own: the way to the menu, and the page's title. */
export const FrameHeader = fuse(
  (state$) => () =>
    state$.pipe(
      map((state) => getRouter(state).currentState.title),
      distinctUntilChanged(),
      map((title) => ({ title })),
    ),
)(({ title }: { title?: string }) => (
  <PageHeader title={title && <I18nMessage key={title} message={title} />} />
))
