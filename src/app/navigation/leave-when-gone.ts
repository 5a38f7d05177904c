import type angular from 'angular'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { BY_ITSELF, stateGoBack } from './router-actions'

interface Way {
  /** What the member is told. */
  messageId: MessageKey
  /** The page that lists such records. */
  state: string
}

/** Leads back from the page of a record that has been deleted, and says so. */
export const leaveWhenGone = (
  { $toast, $ngRedux }: Pick<Services, '$toast' | '$ngRedux'>,
  $scope: angular.IScope,
  isGone: () => boolean,
  { messageId, state }: Way,
) =>
  $scope.$watch(isGone, (hasGone) => {
    if (!hasGone) return
    $toast.showI18nMessage({ messageId, type: 'info' })
    $ngRedux.dispatch(stateGoBack({ state, options: BY_ITSELF }))
  })
