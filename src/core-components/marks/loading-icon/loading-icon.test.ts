/*
 * Renders the loading-icon directive in a small AngularJS app and reads back the words that it
 * shows. The opening helper feeds it a connection stream and a view model; the tests change the
 * mode, the rows or the connection, then wait until the text has followed. They cover the text of
 * each mode, the difference between an empty list and a fruitless search, and the lost connection,
 * which outranks the mode unless the list is on the device.
 */
import { BehaviorSubject, map, Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import {
  LOADED,
  LOADING,
  NO_DATA,
  NO_NETWORK,
  PLACEHOLDER,
} from '~/core-components/page/view-states'
import { startLegacy, until } from '~/core-components/test-legacy'
import { loadingIconModule } from '.'

/**
 * The default stream is a BehaviorSubject, so the directive hears at once that it is connected; a
 * plain Subject stays silent until a test sends a value.
 */
function open(
  attributes = '',
  isConnected$: Subject<boolean> = new BehaviorSubject(true),
  step = '',
) {
  const { draw, scope } = startLegacy([loadingIconModule], {
    FirebaseUtil: {} as never,
    FirebaseConnectionService: { lost$: isConnected$.pipe(map((value) => !value)) } as never,
  })
  const vm: { mode?: number; rows?: string[] } = {}
  const icon = draw(`<loading-icon icon-mode="vm.mode" ${attributes}>${step}</loading-icon>`, {
    vm,
  })
  const face = icon.querySelector('.status-message-container') as HTMLElement
  return {
    isConnected$,
    // A hidden face gives null, which keeps it apart from a face that is shown without words.
    text: () =>
      face.classList.contains('ng-hide') ? null : face.textContent?.trim().replace(/\s+/g, ' '),
    show: (mode?: number, rows?: string[]) =>
      scope.$apply(() => {
        // Both keys are written each time, so leaving out the rows clears those of the call
        // before.
        Object.assign(vm, { mode, rows })
      }),
  }
}

beforeEach(() => void document.body.replaceChildren())

it.each([
  [undefined, 'Loading'],
  [LOADING, 'Loading'],
  [LOADED, null],
  [NO_DATA, 'No data'],
  [NO_NETWORK, 'No network Retry'],
  [PLACEHOLDER, null],
])('in the mode %s it says %j', async (mode, text) => {
  const icon = open()
  // Going through LOADED first empties the face, so a text found afterwards comes from the mode
  // under test and not from the start.
  icon.show(LOADED)
  await until(() => expect(icon.text()).toBeNull())
  icon.show(mode)
  await until(() => expect(icon.text()).toBe(text))
})

it('leads on from an empty list, but not from a search that found nothing', async () => {
  const attributes = 'found="vm.rows.length" hint="search.placeholder"'
  const icon = open(attributes, undefined, '<button>Create</button>')
  icon.show(NO_DATA, [])
  await until(() => expect(icon.text()).toBe('No data Search... Create'))
  icon.show(LOADED, [])
  await until(() =>
    expect(icon.text()).toBe('No data Nothing here matches the search or the filter.'),
  )
  icon.show(LOADED, ['row'])
  await until(() => expect(icon.text()).toBeNull())
})

it('tells of a lost connection, whatever the screen shows, until it is back', async () => {
  const icon = open()
  icon.show(LOADED)
  icon.isConnected$.next(false)
  await until(() => expect(icon.text()).toBe('No network Retry'))
  icon.isConnected$.next(true)
  await until(() => expect(icon.text()).toBeNull())
})

it('tells of no lost connection where the list is one of this device', async () => {
  const icon = open('on-device', new BehaviorSubject(false))
  icon.show(NO_DATA)
  await until(() => expect(icon.text()).toBe('No data'))
})

it('waits for word of the connection', () => {
  // Nothing has been emitted yet, and an unknown connection must not be reported as lost.
  expect(open('', new Subject()).text()).toBeNull()
})

it('takes messages of the screen’s own, and lives on after a mode that is none', async () => {
  const error = vi.spyOn(console, 'log').mockReturnValue()
  const icon = open('no-data-label="search.placeholder"')
  icon.show(7)
  icon.show(NO_DATA)
  await until(() => expect(icon.text()).toBe('Search...'))
  error.mockRestore()
})
