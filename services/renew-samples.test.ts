// @vitest-environment node
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { Store } from './data/store'
import { features } from './features'
import { Tokens } from './identity/tokens'
import { Model } from './model/model'
import { ModelUpkeep } from './model/records/upkeep'
import { renewSamples } from './renew-samples'
import { Storage } from './storage/storage'

test('new sample data reach a folder that holds nothing else, and keep who is signed in', async () => {
  // A copy, so that the feature added further down stays out of the shared list.
  const present = [...features]
  const model = new Model(present)
  const store = new Store(undefined, undefined, new ModelUpkeep(model))
  const folder = mkdtempSync(join(tmpdir(), 'orlin-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const storage = new Storage(folder, new Tokens(Buffer.alloc(32)))
  const renew = (origin: string) =>
    renewSamples({ store, model, storage, sendMail: () => {} }, origin)
  const idsIn = (collection: string) => Object.keys(store.read(collection) ?? {})

  // An empty store is filled, and since nothing older had to stay, the answer is false.
  expect(await renew('first')).toBe(false)
  const [users, projects] = [idsIn('users'), idsIn('projects')]
  const [owner] = users
  expect(projects.length).toBeGreaterThan(10)

  // Looking around is no entry.
  store.write([
    [`user-preferences/${owner}/lastOrganization`, 'here'],
    [`personnel/${owner}/lastSeen`, 5],
  ])
  // The new feature would add a project, but the origin is still 'first', so the samples are not
  // made again until 'second' is given.
  present.push({ samples: ({ run, orgId }) => run('projects/create', { name: 'New', orgId }) })
  expect(await renew('first')).toBe(false)
  expect(idsIn('projects')).toEqual(projects)
  expect(await renew('second')).toBe(false)
  expect(idsIn('users')).toEqual(users)
  // The samples get the same ids each time they are made, so the earlier projects return in their
  // order with the new one at the end.
  expect(idsIn('projects')).toEqual([...projects, expect.any(String)])
  expect(store.read(`user-preferences/${owner}/lastOrganization`)).toBe('here')

  // So is who may see what, and do what there.
  const role = `organizations-meta/${idsIn('organizations')[0]}/links/members/${users[3]}/role/id`
  // A role stands in the lists of the organization and not in a record, so the fingerprint of the
  // content stays equal and the one of the access alone holds the renewal back.
  expect(store.read(role)).toBe('user')
  store.write([[role, 'admin']])
  expect(await renew('a role')).toBe(true)
  expect(store.read(role)).toBe('admin')
  // Put back, so that the name entered next is the only difference left.
  store.write([[role, 'user']])

  store.write([[`projects/${projects[0]}/name`, 'Entered by hand']])
  expect(await renew('third')).toBe(true)
  expect(store.read(`projects/${projects[0]}/name`)).toBe('Entered by hand')
  // The origin is stored even when older samples stay, so the same program reports them once and
  // then returns early.
  expect(await renew('third')).toBe(false)

  // Damage may have taken the accounts: what is left is all the more worth keeping.
  store.write([['users', null]])
  // With the origin known and other collections still filled, this ends before anything is
  // compared or written. Missing users alone don't make the folder count as empty.
  expect(await renew('third')).toBe(false)
  expect(store.read(`projects/${projects[0]}/name`)).toBe('Entered by hand')
})
