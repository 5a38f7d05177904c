import type { Services } from '~/platform/services'
import { LOSS } from './popup-options'

/** Asks whether a record may go; the name stands in the question as it is. */
export const confirmDeletion = (
  { $popup, $translate }: Pick<Services, '$popup' | '$translate'>,
  title: string,
  name?: string | null,
) =>
  $popup.confirm({
    title,
    cssClass: LOSS,
    template: $translate.instant('default.delete.confirmation.message', { target: name ?? '' }),
  })
