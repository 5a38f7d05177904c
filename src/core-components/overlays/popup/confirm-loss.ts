import type { Services } from '~/platform/services'
import { toMarkup, wrapBody } from './popup-body'
import { LOSS } from './popup-options'

interface Loss {
  title: string
  name?: string | null
  /** What goes with the record: there is a moment to read it before "OK" can be pressed. */
  alsoLost?: string
}

/** Asks whether a record may go. */
export function confirmLoss(
  { $popup }: Pick<Services, '$popup'>,
  { title, name, alsoLost }: Loss,
): PromiseLike<boolean | undefined> {
  const lines = ['Are you sure you want to delete', `<b>${toMarkup(name ?? '')}</b>`, alsoLost]
  const template = wrapBody(lines.filter(Boolean).join('\n'))
  return alsoLost
    ? $popup.countdownConfirm({ title, template })
    : $popup.confirm({ title, template, cssClass: LOSS })
}
