import { getDomainClass } from '~/domain/redux-utils'

interface StatusClass {
  updateStatus(record: object, status: string, comment?: string): PromiseLike<unknown>
}

const hasStatus = (Class: object | null): Class is StatusClass =>
  Class !== null && 'updateStatus' in Class && typeof Class.updateStatus === 'function'

/** Has the server give a task, a requirement or a project another status. */
export async function sendStatus(model: object, status: string, comment?: string) {
  const Class = getDomainClass(model)
  if (!hasStatus(Class)) throw new Error(`A record without a status cannot become ${status}`)
  await (comment === undefined
    ? Class.updateStatus(model, status)
    : Class.updateStatus(model, status, comment))
}
