import { getLinkId } from '~/core-utilities/links'
import type { DomainInstance } from '~/domain/entities'

interface NewFileRequirement extends DomainInstance {
  name: string
  description?: string | null
  minimumFileCount: number
  maximumFileCount: number
  countIsEnforced: boolean
}

/** What the server needs of a new requirement for files; the options say which assets get it too. */
export const buildBody = (
  requirement: NewFileRequirement,
  place: object,
  task: object | null,
  templateOptions: object | null = null,
) => {
  const { name, description, minimumFileCount, maximumFileCount, countIsEnforced } = requirement
  return {
    name,
    description,
    minimumFileCount,
    maximumFileCount,
    countIsEnforced,
    ...place,
    projectId: getLinkId(task, 'project'),
    templateOptions,
  }
}
