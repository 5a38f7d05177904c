/*
 * Checks which changes of route state drop the kept pages.
 */
import { expect, it } from 'vitest'
import { clearOnNone } from './clear-on-none'

// "app.projects.tasks-requirements" and "app.projects.tasks" share the area "app.projects", as
// names are split at dots only.
it.each([
  ['app.assets.tasks', 'app.projects.tasks', true],
  ['app.user-home', 'app.assets.tasks', true],
  ['login', 'app.projects.tasks', true],
  ['app.projects.tasks-requirements', 'app.projects.tasks', false],
  ['app.assets.tasks', 'app.user-home', false],
  ['app.projects.tasks', 'login', false],
  ['app.projects.tasks', '', false],
])('going to "%s" from "%s" drops the kept pages: %s', (next, previous, isDropping) => {
  expect(clearOnNone(next, previous)).toBe(isDropping)
})
