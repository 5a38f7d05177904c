/*
 * Tests the controller of the dialog without starting AngularJS: it gets plain objects and mocks
 * for its services, and a faked clock drives the limit on renaming. The helper named open builds a
 * dialog and returns it with a close function that runs whatever was registered on the scope. The
 * mocks are shared: a tag from agedTag carries the same $revert and $validate as the draft, so
 * their calls have to be cleared before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { DataTagsCreateController } from './tag-create-controller'

const MINUTE = 60_000

const $modal = { hide: vi.fn(), cancel: vi.fn() }
const $toast = { showI18nMessage: vi.fn() }
/**
 * The draft is declared further down; the arrow function reads it only when a dialog is opened,
 * and by then it is set.
 */
const DataTagDomain = { create: vi.fn(), update: vi.fn(), $factory: { create: () => draft } }
const draft = {
  name: 'Roof',
  $validate: vi.fn(() => true),
  $errors: {},
  $revert: vi.fn(),
  $setLink: vi.fn(),
}

/** With a clock in place of the timer service. */
const open = (dataTag: object | null) => {
  const $timeout = Object.assign((work: () => void, delay: number) => setTimeout(work, delay), {
    cancel: clearTimeout,
  })
  const ends: (() => void)[] = []
  const scope = { $on: (_event: string, end: () => void) => ends.push(end) }
  const given = [scope, $modal, $toast, $timeout, DataTagDomain, dataTag]
  const dialog = new DataTagsCreateController(
    ...(given as never as [never, never, never, never, never, never]),
  )
  return { dialog, close: () => ends.map((end) => end()) }
}

beforeEach(() => {
  // This fakes Date as well as setTimeout, so the age of a tag and the timer move together.
  vi.useFakeTimers()
  vi.clearAllMocks()
  vi.spyOn(console, 'error').mockReturnValue()
  return () => vi.useRealTimers()
})

const agedTag = (minutes: number) => ({
  ...draft,
  dateCreated: new Date(Date.now() - minutes * MINUTE),
})

it('lets a tag be renamed in its first hour, and drops a name that was typed for too long', () => {
  const tag = agedTag(58)
  const { dialog } = open(tag)
  expect([dialog.editName, dialog.canEditForm]).toEqual([true, false])
  // The 58 minutes and this one reach the limit of 59, so the timer fires.
  vi.advanceTimersByTime(MINUTE)
  expect([dialog.editName, tag.$revert.mock.calls]).toEqual([false, [['name']]])
  expect(open(agedTag(59)).dialog.editName).toBe(false)
})

it('stays open with all that was entered until the tag is stored', async () => {
  const { dialog, close } = open(null)
  draft.$validate.mockReturnValueOnce(false)
  await expect(dialog.save()).rejects.toBe(draft.$errors)
  expect(DataTagDomain.create).not.toHaveBeenCalled()
  // The first reply holds no tag and must fail; the second lets the same dialog be saved again.
  DataTagDomain.create.mockResolvedValueOnce(undefined).mockResolvedValueOnce({ name: 'Roof' })
  await expect(dialog.save()).rejects.toThrow('no tag')
  expect([$modal.hide.mock.calls, draft.$revert.mock.calls]).toEqual([[], []])
  await dialog.save()
  expect($modal.hide).toHaveBeenCalledExactlyOnceWith({ name: 'Roof' })
  expect($toast.showI18nMessage.mock.lastCall?.[0].messageParams).toEqual({ tagName: 'Roof' })

  const tag = agedTag(5)
  const edit = open(tag)
  DataTagDomain.update.mockResolvedValue({ statusCode: 500 })
  await expect(edit.dialog.save()).rejects.toEqual({ statusCode: 500 })
  expect($modal.hide).toHaveBeenCalledOnce()
  // However the dialog is closed, the shared record keeps nothing of it.
  edit.close()
  close()
  await vi.runAllTimersAsync()
  // The empty argument list tells this revert from the timer's, which names a single field.
  expect(tag.$revert).toHaveBeenCalledWith()
})
