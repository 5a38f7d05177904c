import { pushId } from '../../services/data/push-id'
import type { TestServer } from '../../services/test-server'

/** Requirements of the samples that ask for photos. */
export const OPEN = 'Ground before'
export const APPROVED_SOON = 'Reading of the field meter'

/** Gives each photo a place of its own, in a certain requirement or in any. */
export function buildPlaces(server: TestServer, names = [OPEN]) {
  const requirements = names.map((name) => server.idOf('file-requirements', name))
  return (chosen?: string) => {
    const requirement =
      chosen ?? (requirements[Math.floor(Math.random() * requirements.length)] as string)
    const { org, prj, task } = server.read(`file-requirements/${requirement}`) as {
      org: string
      prj: string
      task: { id: string }
    }
    const slot = pushId()
    const path = [org, prj, task.id, requirement, slot, pushId()].join('/')
    return { slot, path, requirement }
  }
}

export type Place = ReturnType<ReturnType<typeof buildPlaces>>
