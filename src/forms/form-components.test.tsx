/*
 * Checks that a component is drawn for a known type only.
 */
import { expect, it, vi } from 'vitest'
import { renderComponentIfDefined } from './form-components'

it('a type without a component is told of, and draws nothing', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const components = { date: () => null }
  expect(renderComponentIfDefined(components, 'date', {})).toMatchObject({ type: components.date })
  // Object literals inherit `constructor`, so a plain lookup would find a function there. The
  // own-property check has to refuse it.
  for (const type of ['file', 'constructor']) {
    expect(renderComponentIfDefined(components, type, {})).toBeNull()
    expect(warn).toHaveBeenLastCalledWith(`Component for '${type}' type is not defined`)
  }
})
