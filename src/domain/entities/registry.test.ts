/*
 * Checks the registry of entity classes, the queue of start-up commands and the conversion of
 * names. The first two are reached through an injector that `start` builds anew for each test, so
 * registrations, cached results and queued commands do not pass from one test to the next. The
 * name functions are called directly.
 */
import angular from 'angular'
import { describe, expect, it, vi } from 'vitest'
import { type DomainClass, domainClass } from '.'
import { camelCase, dashSeparate } from './names'
import { buildTestInjector } from './test-injector'

const start = (options?: Parameters<typeof buildTestInjector>[0]) => {
  const { get, report } = buildTestInjector(options)
  return { report, $domain: get('$domain'), bootstrapper: get('DomainBootstrapper') }
}

const Task = class {} as unknown as DomainClass

describe('the registry', () => {
  it('finds a class by its collection, and keeps the first of two', () => {
    const { $domain } = start()
    $domain.registerDomain('tasks', Task)
    expect(() => $domain.registerDomain('tasks', class {} as never)).toThrow(
      '$domain Error: the collection tasks has already been registered!',
    )
    // For an unknown collection `getDomainClass` gives null where `getDomain` throws.
    expect([$domain.getDomain('tasks'), $domain.getDomainClass('notes')]).toEqual([Task, null])
    expect(() => $domain.getDomain('notes')).toThrow(
      '$domain Error: could not find a domain class registered for collection notes',
    )
  })

  it('builds the path of a list and of one link, and finds the owner in it', () => {
    const { $domain } = start()
    expect($domain.relationPath('projects', 'p1', 'tasks')).toBe('projects-meta/p1/links/tasks/')
    const path = $domain.relationPath('projects', 'p1', 'tasks', 't1')
    expect(path).toBe('projects-meta/p1/links/tasks/t1')
    // The id is the owner's, p1, and not that of the link, t1; the path of an entity itself gives
    // null.
    expect([path, 'projects/p1'].map((ref) => $domain.idFromRelationRef(ref))).toEqual(['p1', null])
  })

  it('remembers a result for each record, but no missing one and no failure', async () => {
    const results = [0, Promise.reject('offline'), 'found', 'never asked for']
    const work = vi.fn(() => results.shift())
    const { $domain } = start()
    // Bound to an owner, as the cache takes its key from `this.$id`. The calls get 0, which is not
    // kept as a result, then the rejection, whose entry is deleted, then 'found', which the fourth
    // call takes from the cache: three runs of `work`.
    const ask = $domain.cacheResult('answers', work).bind({ $id: 'a' })
    expect(ask()).toBe(0)
    await expect(ask()).rejects.toBe('offline')
    expect([ask(), ask()]).toEqual(['found', 'found'])
    expect(work).toHaveBeenCalledTimes(3)
  })

  it('hands a delete to the application, which gets the link', async () => {
    const { $domain } = start({
      // The name `$link` is filled from the locals that `$$deleteEntity` passes to the injector,
      // not from a service.
      configure: (provider) => provider.setDeleteHandler(['$link', (link) => link]),
    })
    const link = { id: 'a', collection: 'tasks' }
    expect(await $domain.$$deleteEntity(link)).toBe(link)
  })

  it('says what is not configured', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    const { $domain } = start()
    await expect($domain.$$deleteEntity({ id: 'a', collection: 'tasks' })).rejects.toBe(
      '$domain was unable to delete the specified entity. Please check the setDeleteHandler configuration!',
    )
    expect($domain.$$currentUser()).toBeNull()
    // One warning for each of the two calls: the delete also rejects, while the current user just
    // becomes null.
    expect(warn).toHaveBeenCalledTimes(2)
  })
})

describe('the start', () => {
  it('runs every command, the newest first, and survives a failing one', async () => {
    const { bootstrapper, report } = start()
    const order: string[] = []
    bootstrapper.queue(() => order.push('first'))
    bootstrapper.queue(() => {
      throw new Error('broken')
    })
    // Queued last and so run first; what it queues in turn is newer than the commands still
    // waiting and goes ahead of them.
    bootstrapper.queue(() => {
      order.push('last')
      bootstrapper.queue(() => order.push('from within'))
    })
    await bootstrapper.loaded()
    expect(order).toEqual(['last', 'from within', 'first'])
    expect(report).toHaveBeenCalledOnce()

    // After the start a command still runs, but not within the call of `queue`: there are three
    // entries right after it and four a little later.
    bootstrapper.queue(() => order.push('later'))
    expect(order).toHaveLength(3)
    await vi.waitFor(() => expect(order).toHaveLength(4))
  })

  it('builds all classes, also when some of their links lead to none', async () => {
    const NoteDomainProvider = domainClass({
      className: 'NoteDomain',
      collection: 'notes',
      fields: {
        author: { type: 'Domain', domainClass: 'MissingDomain' },
        readers: { type: 'DomainCollection', domainClass: 'MissingDomain' },
        replies: { type: 'DomainCollection', domainClass: 'NoteDomain' },
      },
    })
    angular.module('test.notes', []).provider('NoteDomain', NoteDomainProvider)
    const { $domain, bootstrapper, report } = start({ modules: ['test.notes'] })
    await bootstrapper.loaded()
    const Note = $domain.getDomain('notes') as unknown as Record<string, unknown>
    expect(['$getReadersRelations', '$getRepliesList'].map((name) => typeof Note[name])).toEqual([
      'function',
      'function',
    ])
    // A link to a class that does not exist is no failure: the list operations are there all the
    // same, and nothing is reported.
    expect(report).not.toHaveBeenCalled()
  })
})

describe('a name', () => {
  it.each([
    ['asset-tasks', 'assetTasks'],
    ['a:b__c', 'aBC'],
    ['-start', 'start'],
    ['end-', 'end-'],
    ['end--', 'end-'],
  ])('%s is %s in camel case', (name, camel) => {
    expect(camelCase(name)).toBe(camel)
  })

  // A run of capitals gets one dash and a capital after a digit none, so `camelCase` cannot bring
  // 'part2Name' back.
  it.each([
    ['assetTasks', 'asset-tasks'],
    ['fileURLs', 'file-urls'],
    ['part2Name', 'part2name'],
  ])('%s is %s with dashes', (name, dashed) => {
    expect(dashSeparate(name)).toBe(dashed)
  })
})
