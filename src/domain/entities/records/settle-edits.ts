import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { MessageKey } from '~/i18n/en'

/** In ms. On a slower line the record is taken as the device knows it. */
const PATIENCE = 5000

/** Members change records on a screen that may be behind: what the server has counts. */
export async function bringUpToDate(instance: DomainInstance) {
  const { $$records, $$services, COLLECTION } = instance.$class
  const { connection, database } = $$services
  if (!connection.online) return
  // Answers come in order: with this one all that was stored before has arrived. Nobody listens there.
  const line = database.read([`${COLLECTION}-meta`, instance.$id, 'channels', 'line'])
  const read = () => database.read($$records.path(instance.$id))
  const late = new Promise<null>((resolve) => setTimeout(() => resolve(null), PATIENCE))
  const record = await Promise.race([line.then(read, read), late])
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
