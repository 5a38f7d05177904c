import { CHAT_CHANNELS } from '~/comments/names'
import type { RecordLink } from '~/core-utilities/links'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { AjaxFactory } from '~/state/requests/ajax-factory'

/** Gives the chat of a record, which is made where there is none yet. */
export const linkFactory = new AjaxFactory<RecordLink>({
  ...API_ACCESS,
  method: 'POST',
  url: `${API_BASE}/${CHAT_CHANNELS}/_link`,
  // On a line that has died, an answer may never come.
  requestTimeout: 25_000,
  useBody: true,
})
