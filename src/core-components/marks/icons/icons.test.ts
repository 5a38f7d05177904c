/*
 * Compares the markup that `getIcon` returns for pairs of names, then draws the directive in a
 * real template.
 */
import { expect, it } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { getIcon } from '.'
import { svgIconModule } from './svg-icon-directive'

// The cut to three letters turns `xlsm` into `xls`, but never lengthens: `tif` does not find
// `tiff`.
it.each<(string | undefined)[]>([
  ['report.DOCX', 'a.doc'],
  ['budget.xlsm', 'a.xls'],
  ['clip.MOV', 'b.mov'],
  ['a.audio', 'b.audio'],
  ...['a.m4v', 'a.jpeg', 'a.tif', 'a.htm', 'a.tar.gz', 'a.movie', '.profile', '.pdf', ''].map(
    (name) => [name, 'README'],
  ),
  [undefined, 'README'],
  ['a.constructor', 'README'],
])('%s looks as %s', (name, other) => expect(getIcon(name)).toBe(getIcon(other)))

it('tells every known type apart', () => {
  const types = `aac ai archive arj audio avi css csv dbf doc dwg exe fla flac gif html iso jpg js json
    mdf mp2 mp3 mp4 mxf nrg pdf png ppt psd rar rtf svg text tiff txt wav wma xls xml zip 7z mov other`
  // The list has 44 entries, with `other` for the blank page, so two types that looked alike would
  // make the set smaller.
  expect(new Set(types.split(/\s+/).map((type) => getIcon(`a.${type}`))).size).toBe(44)
})

it('draws icons and files in page templates, names as they are', () => {
  const { draw, scope } = startLegacy([svgIconModule])
  const host = draw(
    `<svg-icon p="{{name}}"></svg-icon><svg-icon p="{{file}}" file="1"></svg-icon>`,
    {
      name: 'Home',
      file: '<b>{{7*7}}.csv',
    },
  )
  const [icon, file] = host.querySelectorAll('svg-icon > svg')
  expect([icon?.textContent, icon?.children.length]).toEqual(['Home', 2])
  // Neither the tag nor the braces in the name are acted on, since it is set as text.
  expect(file?.querySelector('title')?.textContent).toBe('<b>{{7*7}}.csv')
  expect(file?.querySelector('text')?.textContent).toBe('CSV')
  scope.$apply('name = "Chat"')
  expect(host.querySelector('title')?.textContent).toBe('Chat')
})
