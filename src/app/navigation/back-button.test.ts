import { expect, it } from 'vitest'
import { Trail } from './back-button'

/** Walks from page to page, "name id" each, and says where the back button then leads. */
const backAfter = (...pages: string[]) => {
  const trail = new Trail()
  let from = ''
  for (const page of pages) {
    const [to, id] = page.split(' ')
    trail.follow({
      from: () => ({ name: from }),
      to: () => ({ name: to }),
      params: () => ({ id }),
    } as never)
    from = to as string
  }
  const { name, params } = trail.previous ?? {}
  return name && `${name} ${params?.id}`
}

it.each([
  [['home 1'], undefined],
  [['home 1', 'task 1', 'task 2'], 'task 1'],
  [['home 1', 'task 1', 'task 1'], 'home 1'],
  [['home 1', 'task 1', 'file 1', 'task 1'], 'home 1'],
  [['login 1', 'home 1'], undefined],
  [['login 1', 'home 1', 'task 1'], 'home 1'],
])('after %j the back button leads to %s', (pages, expected) => {
  expect(backAfter(...pages)).toBe(expected)
})
