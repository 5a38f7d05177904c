import { firstValueFrom, merge, timer } from 'rxjs'
import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { putAway$ } from '~/core-utilities/page-life'
import type { DomainClass, DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { MessageKey } from '~/i18n/en'

/** In ms. On a slower line the record is taken as the device knows it. */
const PATIENCE = 5000

/** As the server has it now: what this page has listened to since before an outage may be behind. */
export function readLatest({ $$records, $$services, COLLECTION }: DomainClass, id: string) {
  const { database } = $$services
  // Answers come in order: with this one all that was stored before has arrived. Nobody listens there.
  const line = database.read([`${COLLECTION}-meta`, id, 'channels', 'line'])
  const read = () => database.read<Record<string, unknown>>($$records.path(id))
  return line.then(read, read)
}

/** Members change records on a screen that may be behind: what the server has counts. */
export async function bringUpToDate(instance: DomainInstance) {
  if (!instance.$class.$$services.connection.online) return
  const late = firstValueFrom(merge(timer(PATIENCE), putAway$)).then(() => null)
  const record = await Promise.race([readLatest(instance.$class, instance.$id), late])
  if (record) instance.$update(record)
}

/**
 * Before what a member has entered on a screen is written: has the member decide about fields that others have
 * changed, too. Rejects when the member would rather go on editing.
 */
export async function settleEdits(instance: DomainInstance) {
  if (!instance.$isPersisted()) return
  await unlessCancelled(bringUpToDate(instance))
  if (instance.$isGone()) throw instance.$errors
  const { $class, $$values } = instance
  const conflicts = $$values.$conflicts()
  if (!conflicts.length) return
  const sides = await $class.$$services.settleConflicts(
    conflicts.map(({ name, mine, theirs }) => ({
      mine,
      theirs,
      label: `${$class.COLLECTION}.properties.${name}.label` as MessageKey,
    })),
  )
  if (!sides) throw EDITING_GOES_ON
  sides.forEach((side, at) => {
    conflicts[at]?.settle(side)
  })
  // Others may have gone on while the member was asked.
  await settleEdits(instance)
}
