import type { PersistentCacheFactory } from '~/core-utilities/persistent-cache'
import { type FirebaseUtil, getRecordCache } from '~/domain/realtime'
import type { FormField, FormVersion } from '~/forms/fields/form-field'
import { FORM_VERSION_COLLECTION } from '~/forms/names'

interface StoredVersion {
  /** JSON text: the database would drop empty lists and sort the members. */
  fields: string
}

/**
 * Reads a version of a form, null when there is none. Versions never change, so each is read once and
 * then kept on the device; offline, one that it lacks is awaited.
 */
export async function readVersion(
  database: FirebaseUtil,
  caches: PersistentCacheFactory,
  form: string,
  id: string,
): Promise<FormVersion | null> {
  const cache = getRecordCache(caches, database.firebaseRef(FORM_VERSION_COLLECTION))
  const known = cache.get<StoredVersion>(id)
  const version = known ?? (await database.read<StoredVersion>([FORM_VERSION_COLLECTION, form, id]))
  if (!version) return null
  if (!known) cache.put(id, version)
  return { id, fields: JSON.parse(version.fields) as FormField[] }
}
