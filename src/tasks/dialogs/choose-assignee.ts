import { getCollection } from '~/core-utilities/links'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import type { Services } from '~/platform/services'

/**
 * Offers the people who may do a task: those of the organization, or of the private record that it
 * belongs to. It gives undefined when nobody was picked, and null when it shall be nobody.
 */
export async function chooseAssignee(
  selectorsService: Services['selectorsService'],
  finding: PromiseLike<object>,
  current: object | null,
): Promise<object | null | undefined> {
  const target = await finding
  try {
    const chosen = await (getCollection(target) === ORGANIZATION_COLLECTION
      ? selectorsService.selectPersonnel(current)
      : selectorsService.selectPersonnelForTarget(target, current))
    return chosen as object | null
  } catch (reason) {
    // Closed without a choice.
    if (reason === null || reason === undefined) return undefined
    throw reason
  }
}
