/*
 * Tests fields through a real class, SampleDomain, registered with an Angular injector and set up
 * once for the whole file. Stored data goes in through the constructor, edits through assignment,
 * and $serialize shows what would be written. The cases cover conversion in both directions,
 * holding and reverting edits, defaults, links and update listeners. The variable user is shared:
 * the injector's closure reads it whenever the current user is asked for.
 */
import angular from 'angular'
import { describe, expect, it, vi } from 'vitest'
import { domainClass, json, type ServiceOf } from '~/domain/entities'
import { buildTestInjector } from '~/domain/entities/test-injector'
import { SERVER_TIMESTAMP } from '~/platform/realtime-database'

const SampleDomainProvider = domainClass({
  className: 'SampleDomain',
  collection: 'samples',
  fields: {
    text: { type: 'string' },
    kind: { type: 'string', inList: ['a', 'b'], defaultValue: 'a' },
    on: { type: 'Date' },
    data: json<{ n: number[] }>(),
    packed: json<{ n: number }>({ stringify: true }),
    parsed: json<string[]>({
      // The pair must be inverse to each other: 'a-b' becomes ['a', 'b'] and is joined to 'a-b'
      // again.
      hydrator: (text) => text.split('-'),
      serializer: (parts: string[]) => parts.join('-'),
    }),
    place: { type: 'GeoJSON' },
    link: { type: 'DomainLink' },
    simple: { type: 'DomainLink', domainClass: 'SampleDomain', simpleLink: true },
    record: { type: 'Domain' },
    createdBy: { type: 'DomainLink', domainClass: 'SampleDomain', defaultValue: null },
    lastUpdated: { type: 'Date' },
  },
})

type Sample = InstanceType<ServiceOf<typeof SampleDomainProvider>>

/**
 * Merges the class into the registry of services, so that get and the domainClass names resolve to
 * its type.
 */
declare module '~/platform/services' {
  interface Services {
    SampleDomain: ServiceOf<typeof SampleDomainProvider>
  }
}

angular.module('test.samples', []).provider('SampleDomain', SampleDomainProvider)
let user: Sample | null = null
const { get } = buildTestInjector({
  modules: ['test.samples'],
  configure(provider) {
    // This must equal the domainClass of createdBy, or the field keeps its declared default of
    // null instead of the current user.
    provider.setUserDomainName('SampleDomain')
    provider.setUserSyncClosure(() => user)
  },
})
const Sample = get('SampleDomain')
// Waits for the queued preparations. Until the name in domainClass is replaced by the class, a
// simple link such as 'x' has no collection and leads nowhere.
await get('DomainBootstrapper').loaded()

// A stored record may have an `id` and a `collection` of its own.
const other = Sample.$factory.create({ id: 'y', collection: 'others' })
const link = { id: 'x', collection: 'samples' }
/**
 * One day after the epoch: 24 × 60 × 60 × 1000 milliseconds.
 */
const at = new Date(86_400_000)

describe('a field', () => {
  // Broken JSON is reported and read as null, so one bad field does not stop the instance from
  // being made. The text 'no link' is held as it came, but yields no link to look up and so also
  // reads as null.
  it.each<[field: string, stored: unknown, read: unknown]>([
    ['text', 'a', 'a'],
    ['on', 86_400_000, at],
    ['packed', '{"n":1}', { n: 1 }],
    ['packed', '{broken', null],
    ['parsed', 'a-b', ['a', 'b']],
    ['place', '{"type":"Point"}', { type: 'Point' }],
    ['link', link, link],
    ['simple', 'x', 'x'],
    ['record', 'no link', null],
  ])('of the name %s reads %j as %j', (field, stored, read) => {
    const sample = new Sample({ [field]: stored }) as unknown as Record<string, unknown>
    expect(sample[field]).toEqual(read)
  })

  // An undefined last column means that no change is expected. Equality depends on the type: JSON
  // data is compared by content and links by id and collection, so a fresh copy of either is no
  // edit. A number assigned to a date field becomes a Date and is written as a number again. A
  // DomainLink field takes a bare link, whereas a Domain field takes an instance alone and turns a
  // bare link into null.
  it.each<[field: keyof Sample, stored: unknown, assigned: unknown, written: unknown]>([
    ['text', 'a', 'b', 'b'],
    ['text', 'a', 'a', undefined],
    ['on', 1, at, 86_400_000],
    ['on', 1, 86_400_000, 86_400_000],
    ['on', 1, SERVER_TIMESTAMP, SERVER_TIMESTAMP],
    ['data', { n: [1] }, { n: [1] }, undefined],
    ['data', { n: [1] }, { n: [2] }, { n: [2] }],
    ['packed', '{"n":1}', { n: 2 }, '{"n":2}'],
    ['parsed', 'a-b', ['c'], 'c'],
    ['place', '{"a":1}', { a: 2 }, '{"a":2}'],
    ['link', link, { ...link }, undefined],
    ['link', link, { ...link, collection: 'others' }, { ...link, collection: 'others' }],
    ['link', link, other, { id: other.$id, collection: 'samples' }],
    ['link', link, 'text', null],
    ['simple', 'x', other, other.$id],
    ['simple', 'x', 'y', 'y'],
    ['record', link, other, { id: other.$id, collection: 'samples' }],
    ['record', link, { id: 'y', collection: 'samples' }, null],
  ])('of the name %s that holds %j turns %j into a change', (field, stored, assigned, written) => {
    const sample = new Sample({ [field]: stored })
    Object.assign(sample, { [field]: assigned })
    expect(sample.$serialize()).toEqual(written === undefined ? {} : { [field]: written })
    // Reverting has to clear the edit in every row, including those where none was pending.
    sample.$revert(field as 'text')
    expect(sample.$isDirty()).toBe(false)
  })

  it('can be held while others see what is stored, and goes on beside what is entered since', () => {
    const sample = new Sample({ text: 'x', simple: 'y' })
    Object.assign(sample, { text: 'x2', simple: 'y2' })
    // The edits must be held before the revert, which clears the values that holdEdit copies.
    const takeUp = sample.$$values.$holdEdits()
    sample.$revert()
    expect(sample.$serialize()).toEqual({})
    sample.text = 'x3'
    // The text field is dirty again with 'x3', so its held 'x2' is passed over. The simple field
    // is clean and gets 'y2' back.
    takeUp()
    expect(sample.$serialize()).toEqual({ text: 'x3', simple: 'y2' })
  })

  it('of JSON data never shares what it was given', () => {
    const given = { n: [1] }
    const sample = new Sample({})
    sample.data = given
    // Changes the array after the assignment. Without the copy made in toEdit, the field would
    // read [1, 2].
    given.n.push(2)
    expect(sample.data).toEqual({ n: [1] })
  })

  it('that is not declared cannot be reverted', () => {
    expect(() => other.$revert('nope' as 'text')).toThrow(
      'property "nope" is not defined on class "SampleDomain"',
    )
  })
})

describe('a new instance', () => {
  it('has the defaults, the user who makes it and the time', () => {
    // Set after the class was prepared, which shows that the default is worked out when an
    // instance is created.
    user = other
    const sample = Sample.$factory.create({ text: 'x' })
    expect(sample).toMatchObject({
      text: 'x',
      kind: 'a',
      createdBy: { id: other.$id, collection: 'samples' },
      lastUpdated: expect.any(Date),
    })
    // The field reads as a Date above but is sent as the timestamp marker, leaving the moment to
    // the database.
    expect(sample.$serialize()).toMatchObject({ lastUpdated: SERVER_TIMESTAMP })
    expect([sample.$kindHasInList('b'), Sample.$kindHasInList('c')]).toEqual([true, false])
  })

  // The undeclared extra is copied onto the instance after the declared fields, hence its place at
  // the end. Helpers such as $kindHasInList must stay hidden, or they would turn up among the
  // keys.
  it('shows nothing but its fields to whoever enumerates it', () => {
    expect(Object.keys(new Sample({ extra: 1 }))).toEqual([
      ...Object.keys(Sample.$constraints),
      'extra',
    ])
  })
})

describe('the link of a field', () => {
  it('has one shape for all forms, with empty parts when there is none', () => {
    // The simple field stores the bare 'x' and takes its collection from the linked class; the
    // record field stores both parts. The link field was never set.
    const sample = new Sample({ simple: 'x', record: link })
    expect([sample.$getLink('simple'), sample.$getLink('record'), sample.$getLink('link')]).toEqual(
      [link, link, { id: null, collection: null }],
    )
  })

  it('is set by a whole link only', () => {
    const sample = new Sample({ record: link, simple: 'x' })
    // An empty id makes no whole link, so the call leaves the stored link alone. The next call
    // repeats what is stored, which is no edit either.
    sample.$setLink('record', { id: '', collection: 'samples' })
    sample.$setLink('simple', { id: 'x', collection: 'samples' })
    expect(sample.$isDirty()).toBe(false)
    sample.$setLink('simple', { id: 'y', collection: 'samples' })
    expect(sample.$serialize()).toEqual({ simple: 'y' })
  })

  it('exists for link fields alone', () => {
    expect(() => other.$getLink('text' as 'link')).toThrow(
      'SampleDomain: Attempting to get a domain-link for a non-link property: text',
    )
    expect(() => other.$setLink('nope' as 'link', link)).toThrow(
      'SampleDomain: Attempting to set a domain-link for an undefined property: nope',
    )
  })
})

describe('an update', () => {
  it('reaches every listener of its moment, also when one leaves', () => {
    // The first listener removes itself while the update is being delivered. The second must still
    // be called in that round, which gives one call against two after both updates.
    const sample = new Sample({})
    const second = vi.fn()
    const first = vi.fn(() => sample.$off('update', first))
    sample.$on('update', first)
    sample.$on('update', second)
    sample.$update({})
    sample.$update({})
    expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 2])
    expect(() => sample.$on('value' as 'update', second)).toThrow(
      'SampleDomain.$on called with invalid event type value',
    )
  })
})
