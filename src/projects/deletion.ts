import { confirmByWord } from '~/core-components/overlays/popup'
import type { Services } from '~/platform/services'
import { deleteAssetProjectRequest, deleteProjectRequest } from './store/deletions'

type Asking = Pick<Services, '$popup' | '$ngRedux'>

interface Doomed {
  id: string
  name?: string | null
  /** Work that was finished before the server hears of this is left as it is. */
  isOpen?: boolean
}

/** Deletes a record by its command, once the member has typed so. */
export const buildDeletion =
  (title: string, word: 'DELETE' | 'REMOVE', { actions }: typeof deleteProjectRequest) =>
  async (services: Asking, { id, name, isOpen }: Doomed) => {
    if (!(await confirmByWord(services, word, { title, name }))) return
    services.$ngRedux.dispatch(actions.sendRequest({ id, label: name ?? undefined, isOpen }))
  }

/** Deletes a project with all its work, once the member has typed so. */
export const askAndDeleteProject = buildDeletion('Delete Project', 'DELETE', deleteProjectRequest)

/** Takes an asset out of a project, with all its work there. The name is that of the asset. */
export const askAndRemoveAsset = buildDeletion('Remove Asset', 'REMOVE', deleteAssetProjectRequest)
