// @vitest-environment node
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { features } from './features'
import { type Collection, everyone, type Feature, type List } from './model'
import { Model } from './model/model'

test('every feature of the folder is in its list', async () => {
  // The pattern allows no dot before the ending: "activity-feed.ts" gives "activity-feed", while
  // "activity-feed.test.ts" and a folder such as "chat" give an empty list, which flatMap drops.
  const files = readdirSync(join(import.meta.dirname, 'features')).flatMap(
    (name) => /^([\w-]+)\.ts$/.exec(name)?.[1] ?? [],
  )
  for (const file of files.filter((name) => name !== 'index')) {
    // A feature must be exported under its file's name in camel case: "activity-feed" becomes
    // "activityFeed".
    const name = file.replace(/-(\w)/g, (_, letter) => letter.toUpperCase())
    const module: Record<string, Feature> = await import(`./features/${file}.ts`)
    // Compares by identity, so an equal copy in the list would not do.
    expect(features.includes(module[name] as Feature), `${file}.ts, as "${name}"`).toBe(true)
  }
})

test('what a feature forgot is told by its name', () => {
  const rights: Collection['rights'] = {
    read: everyone,
    create: everyone,
    update: everyone,
    delete: everyone,
  }
  const forgetful: [Partial<Collection>, string][] = [
    [{ rights: { ...rights, read: undefined } }, 'notes must say what they are part of'],
    [{ rights: { ...rights, update: 'task_data_edit' } }, 'notes must say what they are part of'],
    [{ fields: { task: { type: 'link', to: 'taks' } } }, 'notes.task leads to "taks"'],
    [{ partOf: 'task' }, 'notes have no link "task"'],
    [{ belongsTo: [{ link: 'author', list: 'notes' }] }, 'notes have no link "author"'],
    [{ name: 'projects' }, 'Two features bring the collection "projects"'],
  ]
  const build = (collection: Partial<Collection>, lists: List[] = []) => {
    // What a case gives replaces a whole field of these defaults. Rights are not merged, which is
    // why the cases above spread them themselves.
    const notes: Collection = { name: 'notes', fields: {}, rights, ...collection }
    return new Model([...features, { collections: [notes], lists }])
  }
  for (const [collection, oversight] of forgetful)
    expect(() => build(collection)).toThrow(oversight)
  // The collection is in order here; the list fails for its path alone, as the same collection
  // passes below with a path that has ":parent".
  expect(() => build({}, [{ path: 'my-notes' }])).toThrow('The list "my-notes" must say')
  expect(build({}, [{ path: 'projects/:parent/notes' }]).lists.size).toBeGreaterThan(0)
})
