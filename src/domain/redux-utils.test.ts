/*
 * Checks how a record, a link field or a collection name leads to an instance or a class, against
 * a registry that knows only `tasks`. The module under test keeps that registry in module state,
 * so it is imported afresh before each test. The first test runs it empty; the nested block fills
 * it through `injector` first.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'

const Task = { COLLECTION: 'tasks', $get: async (id: string) => `task ${id}` }
const $domain = {
  // Throws for an unknown name where `getDomainClass` below gives null; the tests rely on that
  // difference.
  getDomain(collection: string) {
    if (collection !== 'tasks') throw new Error(`no class for ${collection}`)
    return Task
  },
  getDomainClass: (collection: string) => (collection === 'tasks' ? Task : null),
  getDomainInstance: async ({ id }: { id: string }) => `linked ${id}`,
}
const $q = { resolve: (value: unknown) => value }
const services = { $domain, $q }

let utils: typeof import('./redux-utils')

beforeEach(async () => {
  // Without this reset the import would give the same module again, with the registry that an
  // earlier test had handed over.
  vi.resetModules()
  utils = await import('./redux-utils')
})

it('says that the registry is missing before start-up', async () => {
  const message = /^AppModel has not been initialized properly/
  await expect(utils.getDomainLink({}, 'x')).rejects.toThrow(message)
  expect(() => utils.getDomainClass('tasks')).toThrow(message)
})

describe('after start-up', () => {
  const link = { id: 't1', collection: 'tasks' }
  // Carries its class, so it is returned as it is, and its own `$getDomainLink` goes before the
  // registry.
  const instance = { $class: Task, $getDomainLink: (field: string) => `own ${field}` }
  beforeEach(() =>
    utils.injector({ get: (name: keyof typeof services) => services[name] } as never),
  )

  it('leads from a record to its instance', async () => {
    expect(await utils.getDomainInstance(instance)).toBe(instance)
    expect(await utils.getDomainInstance(link)).toBe('task t1')
    for (const record of [{ id: 't1' }, null, 'text'])
      expect(await utils.getDomainInstance(record)).toBeNull()
    await expect(utils.getDomainInstance({ id: 'x', collection: 'x' })).rejects.toThrow('no class')
  })

  it('leads from a link field to the linked instance', async () => {
    expect(await utils.getDomainLink({ task: link }, 'task')).toBe('linked t1')
    expect(await utils.getDomainLink(instance, 'task')).toBe('own task')
    expect(await utils.getDomainLink({}, 'task')).toBeNull()
    expect(await utils.getDomainLink(null, 'task')).toBeNull()
  })

  it('leads from a record or a name to the class', () => {
    for (const record of ['tasks', link, instance]) expect(utils.getDomainClass(record)).toBe(Task)
    for (const record of ['x', {}, null, 5]) expect(utils.getDomainClass(record)).toBeNull()
  })
})
