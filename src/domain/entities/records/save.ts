import type { SaveArguments } from '../../validation/hooks'
import type { DomainInstance } from '../abstract-domain-class'

/** Records that were written while a step after the write failed: their next save takes it up. */
const unfinished = new WeakSet<DomainInstance>()

async function finish(instance: DomainInstance, args: SaveArguments) {
  unfinished.add(instance)
  await instance.$class.$$hooks.run('AfterSave', instance, args)
  unfinished.delete(instance)
}

/** Sends the changed fields. What is entered from here on stays an edit for the next save. */
async function write(instance: DomainInstance) {
  const { $id, $$values, $class } = instance
  const edits = $$values.$sentEdits()
  await $class.$$services.database.update($class.$$records.path($id), instance.$serialize())
  instance.$$persisted = true
  $$values.$write(edits)
}

/** Validates an instance and writes its changed fields, with the work that hangs on the save. */
export async function save(instance: DomainInstance, args: SaveArguments = {}) {
  const { $$hooks, $$autoBind } = instance.$class
  if (!instance.$isDirty()) {
    if (unfinished.has(instance)) await finish(instance, args)
    else console.warn('DomainClass: Attempting to save instance that is not changed', instance)
    return null
  }
  await instance.$loaded()
  instance.$$values.$updateAccountingValues()
  // The write must not come back as an update while the save goes on.
  let isToFollow = instance.$unbind()
  try {
    await $$hooks.run('BeforeValidation', instance, args)
    if (!instance.$validate()) throw instance.$errors
    isToFollow ||= $$autoBind
    await $$hooks.run('BeforeSave', instance, args)
    await write(instance)
    await finish(instance, args)
  } finally {
    // The record may have gone meanwhile.
    if (isToFollow && instance.$$listener?.isAlive() !== false) instance.$bind()
  }
  return null
}
