/*
 * Drives the long-text area inside csv-entry through focus, typing and blur, and compares what is
 * shown with what the importer holds.
 */
import { expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { csvEntryModule } from './csv-entry'

it('shows the beginning of a long file, and loses none of it to somebody who changes it', () => {
  const { draw, scope } = startLegacy([csvEntryModule])
  // About 49,000 characters, far beyond the 5000 that are shown.
  const csvData = Array.from({ length: 5000 }, (_, index) => `Task ${index}`).join('\n')
  const importer = { csvData, parseData: vi.fn() }
  const host = draw('<csv-entry importer="importer" texts="projects.import"></csv-entry>', {
    importer,
  })
  const area = host.querySelector('textarea') as HTMLTextAreaElement
  // The cut falls on a line break at or before 5000, so 6000 leaves room for the ending.
  const isShort = () => area.value.length < 6000 && area.value.endsWith('\n…')
  expect(isShort()).toBe(true)
  area.focus()
  expect(area.value).toBe(csvData)
  area.value = `${csvData} more`
  area.dispatchEvent(new Event('input'))
  area.blur()
  scope.$digest()
  expect([isShort(), importer.csvData]).toEqual([true, `${csvData} more`])
  importer.csvData = 'short'
  scope.$digest()
  expect(area.value).toBe('short')
})
