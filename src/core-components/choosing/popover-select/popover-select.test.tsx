/*
 * Draws the select inside a clickable row, with the popover service, the template service and the
 * list's scope replaced by fakes. A test opens the list by a click and makes a choice by calling
 * `scope.select` with a key, as the list would. What counts is what then reaches the owner, the
 * row and the popover.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { click, find, openPage, settle } from '~/core-components/test-components'
import {
  buildDefaultOptions,
  PopoverSelectComponent,
  type PopoverSelectProps,
  SelectOption,
} from '.'

const { draw, clear } = openPage()

/**
 * Each name serves as key and as value, and in capitals as label: 'pending' shows as 'PENDING'.
 */
const buildOptions = (...names: string[]) => {
  const items = names.map((name) => new SelectOption(name, name, name.toUpperCase()))
  return buildDefaultOptions(items, Object.fromEntries(items.map((it) => [it.selectValue, it])))
}

const popover = { show: vi.fn(), hide: vi.fn(async () => {}), remove: vi.fn() }
const scope = { $destroy: vi.fn() } as unknown as { select(key: string): void; selection: unknown }
const fromTemplate = vi.fn(() => popover)
const onSelect = vi.fn()
const onRow = vi.fn()

/**
 * The row around the select records the clicks that escape from it.
 */
const show = (props: Partial<PopoverSelectProps<string>>) =>
  draw(
    // biome-ignore lint/a11y: stands for a row
    <div onClick={onRow}>
      <PopoverSelectComponent
        isSaving={false}
        options={buildOptions('pending', 'approved', 'cancelled')}
        onSelect={onSelect}
        {...props}
      />
    </div>,
  )
const label = () => find('.PopoverSelect__label').textContent

beforeEach(() => {
  // This forgets the calls but keeps the implementations, so `fromTemplate` still returns the
  // popover.
  vi.clearAllMocks()
  PopoverSelectComponent.dependencies = {
    $rootScope: { $new: () => scope },
    $popover: { fromTemplate },
    popoverSelectTemplateService: {
      generatePopoverTemplate: ({ items }: { items: readonly SelectOption[] }) =>
        items.map((it) => it.label).join(),
    },
  } as never
})

it('opens its list with the current choice, and leaves a new one to its owner', async () => {
  await show({ model: 'pending' })
  await click('.PopoverSelect')
  await show({ model: 'approved' })
  await click('.PopoverSelect')
  // Two openings share one popover, and the second one has moved the selection on to 'approved'.
  expect(fromTemplate).toHaveBeenCalledOnce()
  expect([popover.show.mock.calls.length, scope.selection]).toEqual([2, 'approved'])
  await show({ model: 'cancelled' })
  await settle(() => scope.select('pending'))
  // The model is 'cancelled' by now, but the list was opened at 'approved', so that is the former
  // value. The label stays 'CANCELLED' because the owner has not passed on the new choice.
  expect(onSelect).toHaveBeenCalledExactlyOnceWith('pending', 'approved')
  expect(label()).toBe('CANCELLED')
  expect(popover.hide).toHaveBeenCalledBefore(popover.remove)
  await click('.PopoverSelect')
  // The choice has removed the first popover, so this click builds a second, which goes when the
  // component is unmounted.
  expect(fromTemplate).toHaveBeenCalledTimes(2)
  await clear()
  expect(popover.remove).toHaveBeenCalledTimes(2)
})

it.each([{ disabled: true }, { readOnly: true }, { isSaving: true }])(
  'opens nothing, nor the row around it, with %o',
  async (props) => {
    await show(props)
    await click('.PopoverSelect__content')
    expect([onRow, popover.show].map((it) => it.mock.calls.length)).toEqual([0, 0])
    expect(label()).toBe('(Nothing)')
  },
)

it('ignores the choice of an option that has gone, unless nothing can be chosen', async () => {
  await show({ model: 'approved' })
  await click('.PopoverSelect')
  const options = buildOptions('approved')
  await show({ model: 'approved', options })
  await settle(() => scope.select('pending'))
  expect(onSelect).not.toHaveBeenCalled()
  await show({ model: 'approved', options: { ...options, nullable: true } })
  await click('.PopoverSelect')
  // With `nullable`, a choice without a value counts too, and reaches the owner as null.
  await settle(() => scope.select('null'))
  expect(onSelect).toHaveBeenCalledExactlyOnceWith(null, 'approved')
})
