import { getDomainInstance } from '~/domain/redux-utils'
import { PERSONNEL_COLLECTION } from './names'
import type { PersonOrTeam } from './personnel-service'

/** One who cannot be read, or whose user cannot, keeps nobody else from being shown. */
export async function loadPerson(id: string) {
  try {
    const person = await getDomainInstance({ id, collection: PERSONNEL_COLLECTION })
    await person?.$loaded().catch(() => {})
    return person as PersonOrTeam | null
  } catch {
    return null
  }
}
