import { settleConflicts } from '~/core-components/entry/conflicts'
import { getStatusLabel } from '~/core-components/marks/status-face'
import { getFailureMessage } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { useStoreContext } from '~/state/components/fuse'
import { getWork } from '~/tasks/before-status'
import type { ChosenStatus } from '~/tasks/store/kept-statuses'
import { type AskWhatStays, sendStatus, type Verdict } from '~/tasks/store/send-status'

/** What is sent of a record with its new status. */
export const identify = (record: { name?: string }) => ({
  id: getId(record) ?? '',
  collection: getCollection(record) ?? '',
  name: record.name,
  within: getWork(record),
})

/** With the reason that was written for it. */
export function describeStatus({ status, comment }: Verdict, $translate: Services['$translate']) {
  const word = $translate.text(getStatusLabel(status))
  return comment ? `${word}: ${comment}` : word
}

const askWhatStays: AskWhatStays = async ({ next, name, comment }, other) => {
  const { $translate } = useSendStatus.dependencies
  const mine = describeStatus({ status: next, comment }, $translate)
  const theirs = describeStatus(other, $translate)
  const label = name ? { text: name } : 'status.label'
  const sides = await settleConflicts([{ label, mine, theirs }])
  return sides?.[0]
}

/**
 * Gives what sends a status that a member has chosen, and tells whether the server has it now. Its failures
 * are told already.
 */
export function useSendStatus() {
  const store = useStoreContext()
  return async (chosen: ChosenStatus) => {
    try {
      return await sendStatus(chosen, store, askWhatStays)
    } catch (error) {
      // Several may fail together, so each says what it is about.
      const code = getFailureMessage(error, 'default.error.message')
      useSendStatus.dependencies.fetchUtils.notificationErrorHandler({ code }, chosen.name)
      throw error
    }
  }
}

useSendStatus.$inject = ['$translate', 'fetchUtils'] as const
useSendStatus.dependencies = {} as Pick<Services, '$translate' | 'fetchUtils'>
