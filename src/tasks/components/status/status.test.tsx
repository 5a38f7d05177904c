/*
 * Tests how a status is offered, chosen, sent and shown while its record has not caught up. drawOf
 * gives the same status to the fake server and to the component, so drawing again plays the part
 * of a record that has changed, and drawing null takes the component away. Requests and questions
 * are held open with defer, which lets a test put the answer before or after the change of the
 * record. Before each test the mocks are cleared and the statuses opened anew.
 */
import { Activity, type ReactNode } from 'react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { PopoverSelectComponent } from '~/core-components/choosing/popover-select'
import { click, find, openPage, pass, settle } from '~/core-components/test-components'
import { apiAnswer$ } from '~/core-utilities/api-answers'
import { forgetTakenStatuses } from '~/tasks/store/kept-statuses-epics'
import { openStatuses, serveRecord } from '~/tasks/test-statuses'
import { getQuickStatus, QuickStatusButton } from './quick-status-button'
import { buildStatusOptions } from './status-options'
import { StatelessStatusSelector } from './status-selector'
import { useSendStatus } from './use-send-status'

const { draw } = openPage()

const server = serveRecord()
const { updateStatus } = server
const ask = vi.fn()
const notificationErrorHandler = vi.fn()
const project = { id: 'masts', collection: 'projects' }
const model = { id: 't1', collection: 'tasks', name: 'Bolts', project }
const validStatuses = ['pending', 'in_progress', 'submitted', 'rejected', 'approved']

/** An answer that comes when the test says so. */
function defer() {
  let settleAnswer = { resolve: () => {}, reject: (_error: unknown) => {} }
  const answer = new Promise<void>((resolve, reject) => {
    // A promise runs this function at once, so the real resolve and reject have replaced the empty
    // ones before the return below spreads them.
    settleAnswer = { resolve, reject }
  })
  return { answer, ...settleAnswer }
}

let statuses: ReturnType<typeof openStatuses>

beforeEach(() => {
  vi.clearAllMocks()
  // Clearing mocks forgets their calls but not the answers they were given, so the reason that one
  // test lets `ask` return has to be reset for the next.
  ask.mockReset()
  useSendStatus.dependencies = { fetchUtils: { notificationErrorHandler } } as never
  statuses = openStatuses([forgetTakenStatuses])
})

/** The server has what the record shows. */
const drawOf = (status: string, shown: ReactNode) => {
  server.status = status
  return draw(statuses.around(shown))
}

describe('buildStatusOptions', () => {
  const build = (current: string, collection?: string) =>
    buildStatusOptions({ current, collection, validStatuses, translate: (key) => key }).items

  // The counts come in pairs: a task has 6 options, or 7 while it has a rejection within; a
  // project has 4, or 5. The one more is the current status itself, which is otherwise filtered
  // out.
  it.each([
    ['pending', undefined, 6],
    ['has_rejection', undefined, 7],
    ['pending', 'projects', 4],
    ['has_rejections', 'asset-projects', 5],
  ])('lists %s of %s, and rejections within only while they are there', (current, of, count) => {
    const items = build(current, of)
    expect(items).toHaveLength(count)
    expect(items.filter(({ className }) => className?.includes('-active'))).toHaveLength(1)
  })

  it('shows a project with rejections as a task with them, and lets nobody choose that', () => {
    // The status is has_rejections, but label and class are built from its face, has_rejection. It
    // is disabled because validStatuses does not contain it.
    const rejected = build('has_rejections', 'projects').find((it) => it.label?.includes('rejec'))
    expect(rejected).toMatchObject({
      label: 'status.has_rejection.label',
      disabled: true,
      className: 'selector-item-status-has_rejection-active selector-item-status-disabled',
    })
  })
})

describe('StatelessStatusSelector', () => {
  // The fake $rootScope hands out this one object each time, so a test can reach the select
  // function that the popover's scope is given.
  const scope = { $destroy: () => {} } as unknown as { select(key: string): void }
  const onSelect = vi.fn()
  const show = (status: string) =>
    drawOf(
      status,
      <StatelessStatusSelector
        model={model}
        status={status}
        validStatuses={validStatuses}
        onSelect={onSelect}
      />,
    )
  // The popover draws nothing here, as its template is empty and show does nothing. The click
  // opens it, and calling select on the scope stands for a press on an option.
  const choose = async (status: string) => {
    await click('.StatusSelector')
    await settle(() => scope.select(status))
  }
  // The label that is shown, and whether the button is busy. ariaBusy is a string, hence 'true'
  // and 'false' in the expectations.
  const face = () => [find('.StatusSelector__label').textContent, find('button').ariaBusy]

  beforeEach(() => {
    const popover = { show: () => {}, hide: async () => {}, remove: () => {} }
    PopoverSelectComponent.dependencies = {
      $rootScope: { $new: () => scope },
      $popover: { fromTemplate: () => popover },
      popoverSelectTemplateService: { generatePopoverTemplate: () => '' },
    } as never
    // Labels have keys such as status.rejected.label, and the middle part is taken as the text, so
    // the face reads like the plain status.
    StatelessStatusSelector.dependencies = {
      $translate: { text: (key: string) => key.split('.')[1] },
      $modal: { show: ask },
    } as never
  })

  it('sends no rejection without an answer to its question', async () => {
    const question = defer()
    ask.mockReturnValue(question.answer)
    await show('submitted')
    await choose('rejected')
    expect(face()).toEqual(['rejected', 'true'])
    // A rejected promise is how the dialog tells that it was closed without an answer. The choice
    // is taken back, and neither the server nor onSelect hears of it.
    await settle(() => question.reject(null))
    expect(face()).toEqual(['submitted', 'false'])
    expect([updateStatus, onSelect].map((it) => it.mock.calls.length)).toEqual([0, 0])
  })

  it('shows what was chosen until the record has it, and no longer as on its way than it may be', async () => {
    ask.mockResolvedValue('blurred')
    updateStatus.mockResolvedValue({})
    await show('submitted')
    await choose('rejected')
    expect(server.getSent()).toEqual(['rejected,blurred'])
    expect(onSelect).toHaveBeenCalledExactlyOnceWith('rejected')
    // Its project can't be closed before.
    expect(statuses.getAll().t1?.within).toEqual(['t1', 'masts'])
    // The record stays at submitted all this time. After 14 seconds the choice is still busy;
    // after 120 more it is still shown, but no longer busy. The busy mark and the chosen label
    // thus end separately.
    await pass(14_000)
    expect(face()).toEqual(['rejected', 'true'])
    await pass(120_000)
    expect(face()).toEqual(['rejected', 'false'])
    await show('rejected')
    expect(face()).toEqual(['rejected', 'false'])
  })

  it('asks for a reason that could not be sent with what was written', async () => {
    ask.mockResolvedValue('blurred')
    updateStatus.mockRejectedValueOnce({ status: 503 })
    await show('submitted')
    // The first attempt fails with 503, so the second question begins with 'blurred', the reason
    // already written. The second attempt gets through, which drops the kept reason, and the third
    // question begins empty again.
    await choose('rejected')
    await choose('rejected')
    await show('rejected')
    await show('submitted')
    await choose('rejected')
    const begun = ask.mock.calls.map(([{ locals }]) => locals.comment)
    expect(begun).toEqual(['', 'blurred', ''])
    await show('rejected')
  })

  it('is ready when the record was faster than the answer', async () => {
    const request = defer()
    updateStatus.mockReturnValue(request.answer)
    await show('pending')
    await choose('approved')
    // The record has the new status while the request is still open. The button must stay busy
    // until the answer comes, or it would seem ready too early.
    await show('approved')
    expect(face()).toEqual(['approved', 'true'])
    await settle(request.resolve)
    expect(face()).toEqual(['approved', 'false'])
  })

  it('is on its way wherever the record shows, until that has it or should have heard', async () => {
    updateStatus.mockResolvedValue({})
    await show('pending')
    await choose('submitted')
    // The selector is gone and a new one is drawn, with a record that has moved to in_progress. It
    // still shows submitted as on its way, so the choice can't live in the component alone.
    await draw(null)
    await show('in_progress')
    expect(face()).toEqual(['submitted', 'true'])
    await show('submitted')
    await show('approved')
    expect(face()).toEqual(['approved', 'false'])
    await choose('rejected')
    await draw(null)
    await show('approved')
    await pass(15_000)
    expect(face()).toEqual(['rejected', 'false'])
    // The first 15 seconds end only the busy mark, and rejected is still shown. After an answer of
    // the API and 15 seconds more the choice is given up, and the record's own status shows again.
    apiAnswer$.next()
    await pass(15_000)
    expect(face()).toEqual(['approved', 'false'])
  })

  it('follows its record also where it was hidden meanwhile', async () => {
    updateStatus.mockResolvedValue({})
    // A hidden Activity keeps the state of its children but takes down their effects. Here the
    // record gets the chosen status while hidden and yet another one when it shows, so no effect
    // runs with submitted.
    const showAs = (mode: 'visible' | 'hidden', status: string) =>
      drawOf(
        status,
        <Activity mode={mode}>
          <StatelessStatusSelector model={model} status={status} validStatuses={validStatuses} />
        </Activity>,
      )
    await showAs('visible', 'pending')
    await showAs('hidden', 'pending')
    await showAs('visible', 'pending')
    await choose('submitted')
    await showAs('hidden', 'submitted')
    await showAs('visible', 'approved')
    expect(face()).toEqual(['approved', 'false'])
  })

  it('tells of a refusal, and shows the old status again', async () => {
    updateStatus.mockRejectedValue({ statusCode: 423 })
    await show('pending')
    await choose('approved')
    expect(face()).toEqual(['pending', 'false'])
    const locked = { code: 'failure.locked.message' }
    expect(notificationErrorHandler).toHaveBeenCalledExactlyOnceWith(locked, 'Bolts')
    expect(onSelect).not.toHaveBeenCalled()
  })
})

describe('QuickStatusButton', () => {
  // Submitted is offered before approved where both are valid, as from pending; with approved
  // alone, in_progress goes straight there. A status is not offered to a record that has it
  // already, and nothing is offered without a list of valid ones.
  it.each([
    ['pending', validStatuses, 'submitted'],
    ['in_progress', ['approved'], 'approved'],
    ['submitted', validStatuses, 'approved'],
    ['rejected', validStatuses, 'approved'],
    ['submitted', ['submitted'], null],
    ['cancelled', validStatuses, null],
    ['approved', validStatuses, null],
    ['pending', undefined, null],
  ])('offers from %s with %o: %s', (status, valid, expected) =>
    expect(getQuickStatus({ status, validStatuses: valid })).toBe(expected),
  )

  const show = (status: string) =>
    drawOf(
      status,
      <QuickStatusButton model={model} status={status} validStatuses={validStatuses} />,
    )
  // The button has several faces, and just the one that is not hidden from assistive technology
  // counts as shown.
  const shown = () => find('.StatefulButton__face > [aria-hidden=false]').textContent
  // The first press merely asks for confirmation: 400 milliseconds later the face says Confirm and
  // nothing has been sent. The second press sends.
  const pressTwice = async () => {
    await click('button')
    await pass(400)
    expect([shown(), updateStatus.mock.calls.length]).toEqual(['Confirm', 0])
    await click('button')
  }

  it('succeeds also when the new status came before the answer', async () => {
    const request = defer()
    updateStatus.mockReturnValue(request.answer)
    await show('pending')
    await pressTwice()
    await show('submitted')
    expect(shown()).toBe('Working')
    await settle(request.resolve)
    expect(shown()).toBe('Submitted!')
    await pass(1100)
    expect(shown()).toBe('Quick Approve')
  })

  it('succeeds late when the record does not hear of it', async () => {
    updateStatus.mockResolvedValue({})
    await show('pending')
    await pressTwice()
    // The server has answered, but the record stays at pending. The button goes on working through
    // 59 seconds and reports success at 60, instead of waiting forever or failing.
    await pass(59_000)
    expect(shown()).toBe('Working')
    await pass(1000)
    expect(shown()).toBe('Submitted!')
    await pass(750)
    expect(shown()).toBe('Quick Approve')
  })
})
