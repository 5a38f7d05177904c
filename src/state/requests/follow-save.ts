import { getId } from '~/core-utilities/links'
import { beginEdit } from '~/core-utilities/running-edits'

/**
 * Only this page holds what a save sends, until the server has it: so the page asks before it goes. Gives what
 * ends that.
 */
export const buildFollowSave = (collection: string) => (payload: unknown) => {
  const { data = payload } = Object(payload)
  return beginEdit({ id: getId(data) ?? '', collection })
}
