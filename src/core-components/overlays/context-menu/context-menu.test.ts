/*
 * Runs the context menu module against a fake sheet, fake page transitions and permission checks
 * that are answered by hand. What the sheet was last asked to show is the main evidence: its
 * texts, and its commands in order. The same service is driven directly and through the store's
 * epics, and all these tests share one app, so the mocks are reset before each of them. The last
 * group sends pointer and mouse events to an element with on-context, under fake timers.
 */
import { Subject } from 'rxjs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { MenuOptions } from '~/core-components/overlays/kit-bindings'
import { startLegacy } from '~/core-components/test-legacy'
import type { ReduxAction } from '~/state/action'
import {
  contextMenuModule,
  epics,
  type PendingActions,
  showContextMenu,
  showContextMenuByPermission,
  showRecordMenu,
} from '.'

const show = vi.fn<(menu: MenuOptions) => PromiseLike<unknown>>()
const cancel = vi.fn()
/**
 * Holds the open permission checks by record id. A test calls checks.a?.(true) to grant the one
 * for "a", so it decides when and in which order the answers come.
 */
const checks: Record<string, (isAllowed: boolean) => void> = {}
/**
 * Stays empty until the service registers its page-leave hooks; then a call plays the start of a
 * route change.
 */
let startRouteChange = () => {}
let showNextPage = () => {}

const { get, draw, scope } = startLegacy([contextMenuModule], {
  ContextMenuServiceImpl: { show, cancel } as never,
  $transitions: {
    onStart(_criteria: object, hook: () => void) {
      startRouteChange = hook
    },
    onSuccess(_criteria: object, hook: () => void) {
      showNextPage = hook
    },
  } as never,
  $permissions: new Proxy(
    {},
    {
      // Stands for any check method by its name, so one proxy serves projects, tasks and
      // organizations alike.
      get: (_, check) => (id: string, permission: string) =>
        get('$q')((resolve) => {
          // Promises of $q settle only in a digest, so the answer is given inside $apply; the menu
          // has then been asked for by the time the call returns.
          checks[id] = (isAllowed) => scope.$apply(() => resolve(isAllowed))
          expect([check, permission]).toEqual([expect.stringMatching(/^check/), 'edit'])
        }),
    },
  ) as never,
})
const $contextMenu = get('$contextMenu')

const texts = { titleText: 'Go to', cancelText: 'Cancel' }
const command = (label: string) => ({ label, action: () => true })
const labels = () => show.mock.lastCall?.[0].actions.map((action) => action?.label)

beforeEach(() => {
  cancel.mockReset()
  // The reset drops the return value too, and the service's callers need a promise back, so it is
  // set again.
  show.mockReset().mockReturnValue(get('$q').resolve())
})

describe('the texts of a menu', () => {
  it('stand for their message keys, and show names as they are', () => {
    $contextMenu.show({
      titleMessageId: 'default.options.context.title.label',
      titleMessageParams: { name: 'Smith & {{7*7}} <b>' },
      cancelMessageId: 'defaults.context.cancel.label',
      actions: [{ ...command('x'), messageId: 'default.edit.label' }, command('Export')],
    })
    expect(show.mock.lastCall?.[0]).toMatchObject({
      titleText: 'Options: Smith & {{7*7}} <b>',
      cancelText: 'Cancel',
    })
    expect(labels()).toEqual(['Edit', 'Export'])
  })

  it('have a default for the way out, say why there are no commands, and must have a list', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    $contextMenu.show({ titleText: 'Go to', actions: [] })
    expect(show.mock.lastCall?.[0]).toMatchObject({
      cancelText: 'Cancel',
      noteText: 'You can change nothing here.',
    })
    expect(warn).toHaveBeenCalledOnce()
    expect(() => $contextMenu.show({} as never)).toThrow('no actions specified')
    warn.mockRestore()
  })
})

describe('commands that need a permission', () => {
  const ask = (...ids: string[]) => {
    const actions: PendingActions = []
    for (const id of ids)
      $contextMenu.addActionByProject(actions, id, { permission: 'edit', action: command(id) })
    const failed = vi.fn()
    $contextMenu.showByPermission({ ...texts, actions }).catch(failed)
    return failed
  }

  it('stand in the order in which they were added, without those refused', () => {
    ask('a', 'b', 'c')
    // The answers come as c, b, a while the commands were added as a, b, c. Nothing shows until
    // the last answer; then b is dropped and the order of adding remains.
    checks.c?.(true)
    checks.b?.(false)
    expect(show).not.toHaveBeenCalled()
    checks.a?.(true)
    expect(labels()).toEqual(['a', 'c'])
  })

  it('are for nobody while their target is not known', () => {
    const [free, guarded] = [{ action: command('a') }, { permission: 'edit', action: command('b') }]
    const open = (target: object | null) =>
      showRecordMenu({}, target, [free, guarded]).payload.actions
    // Without a target the guarded command is left out altogether, while the free one needs no
    // record and stays.
    expect(open(null)).toEqual([free])
    const target = { id: 'p', collection: 'projects' }
    expect(open(target)).toEqual([free, { ...guarded, target }])
  })

  it('are left out whatever a check of the screen’s own left in their place', () => {
    const actions: PendingActions = [false, command('Edit'), 0, '', null, undefined]
    $contextMenu.showByPermission({ ...texts, actions })
    // No check is answered here, so the digest that lets the promises settle has to be run by
    // hand.
    scope.$digest()
    expect(labels()).toEqual(['Edit'])
  })

  it.each([
    ['another menu', () => void ask('fast')],
    ['a change of route', () => startRouteChange()],
    ['the next page', () => showNextPage()],
  ])('open no menu any more once %s has been asked for', (_name, overtake) => {
    const failed = ask('slow')
    overtake()
    // Only the first case has a check named "fast". Its menu does open, and the mockClear below
    // removes that call, so that what is counted afterwards belongs to the slow request alone.
    checks.fast?.(true)
    show.mockClear()
    checks.slow?.(true)
    expect(show).not.toHaveBeenCalled()
    // The overtaken request rejects without a reason, which tells it apart from a real error.
    expect(failed).toHaveBeenCalledExactlyOnceWith(undefined)
  })

  it('go with the page that they belong to', () => {
    startRouteChange()
    expect(cancel).toHaveBeenCalledOnce()
  })
})

describe('the actions of the store', () => {
  const action$ = new Subject<ReduxAction>()
  const emitted = vi.fn()
  for (const epic of epics)
    epic(action$, undefined as never, { $contextMenu } as never).subscribe(emitted)

  it('open the same menus, and care for no outcome', () => {
    // A dismissed menu rejects; the epics must swallow that and emit no action of their own.
    show.mockImplementation(() => get('$q').reject('dismissed'))
    action$.next(showContextMenu({ ...texts, actions: [command('Edit')] }))
    expect(labels()).toEqual(['Edit'])
    const entry = (id: string, target: object | null) => ({
      target,
      permission: 'edit',
      action: command(id),
    })
    // Four entries give two commands: the project is granted, the entry with a null target needs
    // no check, and the organization is refused. The form is left out with no check to answer; if
    // one were pending, the menu could not open at all.
    action$.next(
      showContextMenuByPermission({
        ...texts,
        actions: [
          entry('project', { id: 'p1', collection: 'projects' }),
          entry('form', { id: 'f1', collection: 'forms' }),
          entry('all', null),
          entry('organization', { id: 'o1', collection: 'organizations' }),
        ],
      }),
    )
    checks.p1?.(true)
    checks.o1?.(false)
    expect(labels()).toEqual(['project', 'all'])
    expect(emitted).not.toHaveBeenCalled()
  })
})

describe('on-context', () => {
  const run = vi.fn()
  const row = draw('<div class="row" on-context="run($event, 7)"><b>x</b></div>', { run })
    .firstElementChild as HTMLElement
  const send = (name: string, place: MouseEventInit = {}) => {
    const event = new MouseEvent(name, { bubbles: true, cancelable: true, ...place })
    const finger = { pointerType: 'touch', isPrimary: true }
    // Events start at the inner element and reach the row by bubbling. The pointer fields are
    // added by hand because the hold gesture reads them from the event: a mouse or a second finger
    // would start no hold.
    return (row.firstElementChild as Element).dispatchEvent(Object.assign(event, finger))
  }

  beforeEach(() => {
    vi.useFakeTimers()
    run.mockClear()
    // Vitest runs a function returned from beforeEach after the test, which brings the real timers
    // back.
    return () => void vi.useRealTimers()
  })

  it('runs on a right click, in place of the browser’s menu', () => {
    // dispatchEvent gives false when a listener has prevented the default, here the browser's own
    // menu.
    expect(send('contextmenu')).toBe(false)
    expect(run).toHaveBeenCalledExactlyOnceWith(expect.any(MouseEvent), 7)
  })

  it.each([
    ['before the hold is over', 500],
    ['after it', 700],
  ])('runs once for a resting finger, when the phone reports it too: %s', (_when, delay) => {
    // The hold fires after 600 ms. At 500 the contextmenu event stops that timer and runs the
    // expression itself; at 700 the hold has already run it, and the late contextmenu is
    // swallowed.
    send('pointerdown')
    vi.advanceTimersByTime(delay)
    send('contextmenu')
    vi.advanceTimersByTime(1000)
    expect(run).toHaveBeenCalledOnce()
  })

  it('takes no scrolling finger for a resting one', () => {
    send('pointerdown')
    // A move of 20 px is beyond the tolerance of 10, so the timer is cleared before it can fire.
    send('pointermove', { clientX: 20 })
    vi.advanceTimersByTime(1000)
    expect(run).not.toHaveBeenCalled()
  })

  it('says which expression it cannot read', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    draw('<p on-context="run("></p>')
    expect(warn).toHaveBeenCalledWith(
      expect.stringMatching(/^onContext failed to parse/),
      expect.anything(),
    )
    warn.mockRestore()
  })
})
