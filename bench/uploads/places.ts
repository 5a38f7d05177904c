import { pushId } from '../../services/data/push-id'
import type { TestServer } from '../../services/test-server'

/** Gives each photo a place of its own in one requirement of the samples. */
export function buildPlaces(server: TestServer) {
  const requirement = server.idOf('file-requirements', 'Ground before')
  const { org, prj, task } = server.read(`file-requirements/${requirement}`) as {
    org: string
    prj: string
    task: { id: string }
  }
  return () => {
    const slot = pushId()
    const path = [org, prj, task.id, requirement, slot, pushId()].join('/')
    return { slot, path, requirement }
  }
}

export type Place = ReturnType<ReturnType<typeof buildPlaces>>
