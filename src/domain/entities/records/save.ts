import { untilCancelled } from '~/core-utilities/cancelled-saves'
import { OFFLINE } from '~/core-utilities/failures'
import { followEdit } from '~/core-utilities/running-edits'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import { isOnScreen } from '~/domain/entities/revert-on-leave'
import type { SaveArguments } from '~/domain/validation/hooks'
import { settleEdits } from './settle-edits'

/** Records that were written while a step after the write failed: their next save takes it up. */
const unfinished = new WeakSet<DomainInstance>()

async function finish(instance: DomainInstance, args: SaveArguments) {
  unfinished.add(instance)
  await instance.$class.$$hooks.run('AfterSave', instance, args)
  unfinished.delete(instance)
}

/** Validates an instance and writes its changed fields, with the work that hangs on the save. */
export const save = (instance: DomainInstance, args: SaveArguments = {}) =>
  untilCancelled((cancelled) => write(instance, args, cancelled))

async function write(instance: DomainInstance, args: SaveArguments, cancelled: AbortSignal) {
  const { $id, $$values } = instance
  const { $$hooks, $$autoBind, $$records, $$services, COLLECTION } = instance.$class
  if (!instance.$isDirty()) {
    if (unfinished.has(instance)) await finish(instance, args)
    else console.warn('DomainClass: Attempting to save instance that is not changed', instance)
    return null
  }
  if (isOnScreen(instance)) await settleEdits(instance)
  if (!instance.$isDirty()) return null
  if (instance.$isGone()) throw instance.$errors
  await instance.$loaded()
  $$values.$updateAccountingValues()
  // The write must not come back as an update while the save goes on.
  let isToFollow = instance.$unbind()
  try {
    await $$hooks.run('BeforeValidation', instance, args)
    if (!instance.$validate()) throw instance.$errors
    // Whoever waits for the network would not know whether it is saved.
    if (!$$services.connection.online) throw OFFLINE
    isToFollow ||= $$autoBind
    await $$hooks.run('BeforeSave', instance, args)
    const writing = $$values.$write((record) =>
      $$services.database.update($$records.path($id), record, cancelled),
    )
    await followEdit({ id: $id, collection: COLLECTION }, writing)
    instance.$$persisted = true
    await finish(instance, args)
  } finally {
    // The record may have gone meanwhile.
    if (isToFollow && instance.$$listener?.isAlive() !== false) instance.$bind()
  }
  return null
}
