/*
 * Runs the create card with its container, form and view together, against a store whose state the
 * tests move by hand. `dispatch` is a mock and there is no reducer, so a press on Save only
 * records an action; the request advances when a test calls `answer`. A typical test opens the
 * card, types, saves, answers with one status after another, and looks at the document. State and
 * recorded calls are renewed before each test.
 */
import { BehaviorSubject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { FormField } from '~/core-components/entry/fields'
import { buildFormHOC, Form, type FormViewProps } from '~/core-components/entry/form'
import { click, find, openPage, pass, press, settle, type } from '~/core-components/test-components'
import { ComingAndGoing, NO_PAGE, PresenceContext } from '~/platform/pages/page-presence'
import { fuse, StoreProvider } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import { guardPages } from '~/state/modals/unsaved-entries'
import { CreateCardContainerHOC, CreateCardHOC, type CreateCardProps } from '.'

interface Values {
  name: string
}

/**
 * The smallest form that will do: one field, which `isSaving` can lock.
 */
const View = ({
  internalModel,
  onChange,
  onSave,
  isSaving,
}: FormViewProps<Values> & { isSaving?: boolean }) => (
  <Form onSubmit={onSave}>
    <FormField
      label="Name"
      isEditing
      isSaving={isSaving}
      value={internalModel.name}
      onChange={onChange.name}
    />
  </Form>
)
const Card = CreateCardHOC<Partial<Values>>(buildFormHOC(View, { fields: [{ property: 'name' }] }))

/**
 * `getState` hands back the whole state, so what `answer` emits is itself the state of the
 * request.
 */
const reduxRequest = {
  actions: {
    sendRequest: (payload: object) => ({ type: 'create', payload }),
    leaveRequest: () => ({ type: 'leave' }),
  },
  options: { getState: (state: unknown) => state },
}
/**
 * `onSave` is left out of the outer props because the container supplies it.
 */
const FedCard = fuse(
  CreateCardContainerHOC<Omit<CreateCardProps<Partial<Values>>, 'onSave'>, Partial<Values>>({
    reduxRequest: reduxRequest as never,
  }),
)(Card)

const { draw, clear } = openPage()
const dispatch = vi.fn()
let state$: BehaviorSubject<{ status: RequestStatus }>
const answer = (status: RequestStatus) => settle(() => state$.next({ status }))

const open = async (isModal?: boolean, page = NO_PAGE) => {
  // `pipe()` without operators gives a new observable, so the store's extra properties are not
  // written onto the subject itself.
  const store = Object.assign(state$.pipe(), { state$, dispatch }) as never
  await draw(
    <PresenceContext value={page}>
      <StoreProvider store={store}>
        <FedCard placeholderLabel="New project" isModal={isModal} />
      </StoreProvider>
    </PresenceContext>,
  )
  await click('.CreateCard_placeholder')
}
const field = () => document.querySelector<HTMLInputElement>('input')
const isDisabled = (selector: string) => (find(selector) as HTMLButtonElement).disabled

beforeEach(() => {
  dispatch.mockClear()
  state$ = new BehaviorSubject({ status: RequestStatus.PENDING as RequestStatus })
})

it('keeps what was typed after a failure, and starts empty after a success', async () => {
  await open()
  await click('.CreateCard__saveButton')
  expect(dispatch).not.toHaveBeenCalled()

  await pass(300)
  await type('input', 'Mast')
  await click('.CreateCard__saveButton')
  const [first] = dispatch.mock.lastCall ?? []
  // The id is not typed by anyone: the wrapper around the form adds it on saving.
  expect(first).toEqual({ type: 'create', payload: { name: 'Mast', id: expect.any(String) } })
  await answer(RequestStatus.IS_FETCHING)
  await answer(RequestStatus.ERROR)
  expect(field()?.value).toBe('Mast')
  // A failure is not START yet, so field and Cancel stay locked until the request returns to
  // PENDING.
  expect([field()?.disabled, isDisabled('.CreateCard__cancelButton')]).toEqual([true, true])

  await answer(RequestStatus.PENDING)
  await pass(300)
  await click('.CreateCard__saveButton')
  // It is the same record still, in case the first try has made it.
  expect(dispatch.mock.lastCall).toEqual([first])
  await answer(RequestStatus.IS_FETCHING)
  await answer(RequestStatus.SUCCESS)
  // The form goes at SUCCESS already, while the button that replaces it waits for PENDING.
  expect(field()).toBeNull()
  expect(isDisabled('.CreateCard_placeholder')).toBe(true)
  await answer(RequestStatus.PENDING)
  // The closing and the next press go through the same throttled toggle, whose burst lasts 300 ms;
  // after the wait the press stands on its own.
  await pass(300)
  await click('.CreateCard_placeholder')
  // Closing unmounted the form, so its values went with it.
  expect(field()?.value).toBe('')
})

it('has a reload ask only while something is typed', async () => {
  const hooks = { onBefore: vi.fn(), onStart: vi.fn(), onSuccess: vi.fn(), onFinish: vi.fn() }
  guardPages(hooks as never, window as never)
  // `dispatchEvent` returns false when a listener has prevented a cancelable event, which is how a
  // page asks before it is left.
  const isHeld = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await open()
  expect(isHeld()).toBe(false)
  await pass(300)
  await type('input', 'Mast')
  expect(isHeld()).toBe(true)
  await click('.CreateCard__cancelButton')
  expect(isHeld()).toBe(false)
})

it('has its page kept until what was typed is stored, also out of sight', async () => {
  const page = new ComingAndGoing()
  await open(false, page)
  await pass(300)
  expect(page.isNeeded()).toBe(false)
  await type('input', 'Mast')
  await click('.CreateCard__saveButton')
  await answer(RequestStatus.IS_FETCHING)
  // The page is hidden in the middle of saving. It is still needed then, and the success has to
  // release it although nobody sees the card.
  page.show(false)
  expect(page.isNeeded()).toBe(true)
  await answer(RequestStatus.SUCCESS)
  expect(page.isNeeded()).toBe(false)
})

it('leaves to itself what is still being saved when it goes', async () => {
  await open()
  // Nothing was saved here, so the card's flag is down. The form must outlive this success, or the
  // typing below would find no field.
  await answer(RequestStatus.IS_FETCHING)
  // Another card has sent that.
  await answer(RequestStatus.SUCCESS)
  await answer(RequestStatus.PENDING)
  await pass(300)
  await type('input', 'Mast')
  await click('.CreateCard__saveButton')
  await answer(RequestStatus.IS_FETCHING)
  await clear()
  // Exactly one `leave`, and only after the card's own `create`: the foreign run adds no action,
  // and the removal during the card's own run adds the last.
  expect(dispatch.mock.calls.map(([{ type }]) => type)).toEqual(['create', 'leave'])
})

it('takes the keyboard along into its form, and back', async () => {
  await open()
  await pass(300)
  expect(document.activeElement).toBe(field())
  await click('.CreateCard__cancelButton')
  // The focused element vanished with the form, so the focus had fallen to the body and the button
  // picks it up.
  expect(document.activeElement).toBe(find('.CreateCard_placeholder'))
})

it('opens its dialog once, however often it is pressed, and closes it on Escape', async () => {
  await open(true)
  // The button is still there behind the dialog. Its handler sets true instead of flipping, so a
  // second press does not close what the first has opened.
  await click('.CreateCard_placeholder')
  await pass(300)
  expect(document.activeElement).toBe(field())
  // A press beside the dialog must not lose the entries; Escape is the way out that this test
  // expects to work.
  await click('.modal-backdrop')
  await pass(300)
  expect(field()).not.toBeNull()
  await press('input', 'Escape')
  expect(field()).toBeNull()
})
