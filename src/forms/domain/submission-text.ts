import { formatAs } from '~/core-utilities/dates'
import type { DomainInstance, DomainLink } from '~/domain/entities'
import { FORM_COLLECTION } from '~/forms/names'

interface Submission extends Pick<DomainInstance, '$class'> {
  form: string
  createdBy?: DomainLink | null
  lastUpdated: Date
}

/** How responses call themselves: by the form, who filled it in, and when. */
export function describeSubmission({ $class, form, createdBy, lastUpdated }: Submission) {
  const { linked } = $class.$$services
  const title = linked.peek({ id: form, collection: FORM_COLLECTION })
  const author = linked.peek(createdBy ?? null)
  return `${title ?? form} submitted by ${author ?? ''} on ${formatAs.day(lastUpdated)}`
}
