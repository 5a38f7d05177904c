import { getLinkId } from '~/core-utilities/links'
import { getDomainLink } from '~/domain/redux-utils'

type Item = object & { isPrivate?: boolean | null }

/**
 * Finds the record whose members are the people of an item: the private record closest to it, or the
 * organization.
 */
export const findProjectTarget = async (project: Item) =>
  project.isPrivate ? project : findLinked(project, 'organization')

export const findTaskTarget = async (task: Item) =>
  task.isPrivate ? task : findProjectTarget(await findLinked(task, 'project'))

/** Who works on a template's task works on the assets' tasks made from it. */
export async function findAssetTaskTarget(assetTask: Item) {
  if (getLinkId(assetTask, 'task')) return findTaskTarget(await findLinked(assetTask, 'task'))
  return findTaskTarget(assetTask)
}

async function findLinked(item: Item, field: string): Promise<Item> {
  const linked = await getDomainLink(item, field)
  if (!linked) throw new Error(`The record has no ${field}`)
  return linked
}
