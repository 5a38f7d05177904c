import { useEffect } from 'react'
import { ViewMode } from '~/core-components/enums'
import type { ListProps } from '~/state/lists/containers/create-redux-list'

/**
 * Fetches the whole list, page after page. What comes with a later page belongs under any milestone,
 * also one on the screen, so nobody would know where to scroll for it.
 */
export function useAllPages({
  hasMore,
  mode,
  onLoadMore,
}: Pick<ListProps<unknown>, 'hasMore' | 'mode' | 'onLoadMore'>) {
  useEffect(() => {
    if (hasMore && mode === ViewMode.SUCCESS) onLoadMore()
  })
}
