/*
 * Checks how file names are split, numbered, shortened and cleaned, mostly at the edges: dots,
 * reserved names, signs of two units and limits in bytes.
 */
import { expect, it } from 'vitest'
import {
  appendToName,
  getBaseName,
  getExtension,
  sanitizeFileName,
  sanitizeFilePath,
  toFileName,
  truncateName,
} from './file-names'

// A dot at the very start or end makes no extension, so the number goes after the whole name.
it.each([
  ['photo.jpg', 'photo', 'jpg', 'photo (1).jpg'],
  ['backup.tar.gz', 'backup.tar', 'gz', 'backup.tar (1).gz'],
  ['noext', 'noext', '', 'noext (1)'],
  ['name.', 'name.', '', 'name. (1)'],
  ['.profile', '.profile', '', '.profile (1)'],
])('splits and extends %s', (name, base, extension, numbered) => {
  expect([getBaseName(name), getExtension(name), appendToName(name, ' (1)')]).toEqual([
    base,
    extension,
    numbered,
  ])
})

it('shortens names for display', () => {
  expect(truncateName('requirement name', 12)).toBe('requirement…')
  expect(truncateName('twelve chars', 12)).toBe('twelve chars')
  // The cut at 11 units splits the crane, which takes units 10 and 11; its half is dropped.
  expect(truncateName('roof plan 🏗 of 2026', 12)).toBe('roof plan …')
})

it.each([
  ['a/b?c', 'abc'],
  ['...', ''],
  ['CON.txt', ''],
  ['con:', ''],
  ['lpt10', 'lpt10'],
  ['\u0000tab\t\u0085', 'tab'],
  ['x'.repeat(200), 'x'.repeat(127)],
  [`${'x'.repeat(126)}🏗`, 'x'.repeat(126)],
])('stores %j as %j', (name, clean) => {
  expect(sanitizeFileName(name)).toBe(clean)
})

// The ending ".jpg" takes 4 bytes and a later number 5, which leaves 246 of 255: 82 Thai letters
// of three bytes each.
it.each([
  ['Roof/2.jpg', 'Roof2.jpg'],
  ['...', 'file'],
  ['roof\u202egpj.exe', 'roofgpj.exe'],
  ['\u2067roof.jpg\u2069', 'roof.jpg'],
  ['سقف.jpg', 'سقف.jpg'],
  [`${'x'.repeat(200)}.jpg`, `${'x'.repeat(127)}.jpg`],
  [`${'ภ'.repeat(90)}.jpg`, `${'ภ'.repeat(82)}.jpg`],
])('downloads %j as %j', (name, stored) => {
  expect(toFileName(name)).toBe(stored)
})

// The step upwards is dropped, not followed, so "b" stays. A segment holds 255 bytes, or 85 signs
// of three bytes: 42 pairs and one more.
it('keeps paths within their folder', () => {
  expect(sanitizeFilePath('/a//b/../c')).toBe('a/b/c')
  expect(sanitizeFilePath(`a/${'छत'.repeat(60)}/b`)).toBe(`a/${'छत'.repeat(42)}छ/b`)
  expect([sanitizeFilePath(''), sanitizeFilePath(null)]).toEqual(['', null])
})
