/*
 * Turns unsent work into sentences for members. Both sentence builders choose between singular and
 * plural and fill in the list that `nameWork` makes of counts and summed time. `tellWaiting`
 * promises that work waits on the device only if all of it is stored there, and otherwise falls
 * back to `tellUnsent`, which mentions open entries separately.
 */
import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import type { UnsentWork } from './unsent-work'

const COUNTS = {
  photo: 'unsent.photos.label',
  file: 'unsent.files.label',
  form: 'unsent.forms.label',
  message: 'unsent.messages.label',
  edit: 'unsent.edits.label',
} as const

const HOUR = 60

/**
 * Hours are not wrapped into days: 95 gives "1:35", 1500 gives "25:00".
 */
const formatTime = (minutes: number) =>
  `${Math.floor(minutes / HOUR)}:${String(minutes % HOUR).padStart(2, '0')}`

const buildSentence =
  (one: MessageKey, other: MessageKey) =>
  (work: readonly UnsentWork[], $translate: Services['$translate']) => {
    // A single time entry of 35 minutes still reads as plural, "35 minutes are"; a photo has no
    // minutes and counts as 0.
    const isOne = work.length === 1 && (work[0]?.minutes ?? 0) < 2
    return $translate.text(isOne ? one : other, { work: nameWork(work, $translate) })
  }

/** "2 photos, 1 form and 35 minutes of work are not sent yet." */
const tellHeld = buildSentence('unsent.one.message', 'unsent.other.message')

/** Says also that something was begun and is still open. */
export function tellUnsent(work: readonly UnsentWork[], $translate: Services['$translate']) {
  const held = work.filter(({ kind }) => kind !== 'entry')
  const sentences = held.length > 0 ? [tellHeld(held, $translate)] : []
  // Entries are not counted in any list, so they get their own sentence, which stands alone when
  // nothing else is held.
  if (held.length < work.length) sentences.push($translate.text('unsent.open.message'))
  return sentences.join(' ')
}

const tellStored = buildSentence('unsent.waits.one.label', 'unsent.waits.other.label')

/** "2 photos and 1 message wait on this device", where it has stored them all. */
export function tellWaiting(work: readonly UnsentWork[], $translate: Services['$translate']) {
  // Either sign is enough: the last write failed, or a piece is marked as held by its page only.
  const isStored = !currentOf(unstoredReason$) && !work.some(({ isUnstored }) => isUnstored)
  return (isStored ? tellStored : tellUnsent)(work, $translate)
}

/** "2 photos, 1 form and 35 minutes of work" */
function nameWork(work: readonly UnsentWork[], { text }: Services['$translate']) {
  // The order of COUNTS is the order in the sentence. Kinds without any work are dropped, as
  // `flatMap` flattens the empty array away.
  const counted = Object.entries(COUNTS).flatMap(([kind, label]) => {
    const count = work.filter((one) => one.kind === kind).length
    return count ? text(label, { count }) : []
  })
  const times = work.filter(({ kind }) => kind === 'time')
  // Less than a minute is work too.
  const count = times.reduce((total, { minutes = 0 }) => total + Math.max(1, minutes), 0)
  // Times of 0, 20 and 45 minutes make 1 + 20 + 45 = 66, shown as "1:06".
  const time =
    count < HOUR
      ? text('unsent.minutes.label', { count })
      : text('unsent.hours.label', { time: formatTime(count) })
  return new Intl.ListFormat('en-GB').format(count ? [...counted, time] : counted)
}
