import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'

const source = join(import.meta.dirname, '../..')

/** Every selector with those around it, and in place of brackets only the word that they hold a `:has()`. */
function selectorsOf(file: string) {
  let sheet = readFileSync(file, 'utf8').replace(/\/\*.*?\*\//gs, '')
  for (let before = ''; before !== sheet; ) {
    before = sheet
    sheet = sheet.replace(/\(([^()]*)\)/g, (_, inner) => (inner.includes(':has') ? ':has' : ''))
  }
  const around: string[] = []
  const selectors: string[] = []
  for (const [, head = '', end] of sheet.matchAll(/([^{};]*)([{};])/g)) {
    if (end === '{') {
      around.push(head.trim())
      selectors.push(
        ...head.split(',').map((one) => [...around.slice(0, -1), one.trim()].join(' ')),
      )
    } else if (end === '}') around.pop()
  }
  return selectors
}

/** With one such rule the browser styles most of the page anew with each row that comes or goes. */
it.each([
  ['reaches by `:has()` for elements of any kind', /:has\S*\s(.*[\s>+~])?(\*|:(?!is))\S*$/],
  ['styles whatever follows any other element', /\* *[+~] *\*/],
])('no rule %s', (_what, rule) => {
  const sheets = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter((file) =>
    file.endsWith('.css'),
  )
  const selectors = sheets.flatMap((file) => selectorsOf(join(source, file)))
  expect(selectors.length).toBeGreaterThan(1000)
  expect(selectors.filter((selector) => rule.test(selector))).toEqual([])
})
