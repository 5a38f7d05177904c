import { makeActionCreator } from '~/state/action'

/** Shows who has access to a project or task, given as an instance or a plain record. */
export const showManageAccess = makeActionCreator<{ target: object }>('manage-access', 'show')
