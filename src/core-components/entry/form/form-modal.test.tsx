/*
 * Checks the dialog around a form: which props the form gets, when its buttons work, how it
 * follows the server's record and where its frame stands above a keyboard. The form itself is a
 * mock, so what the dialog gives it is read from the mock's last call. Requests are answered from
 * one shared subject, and the last part calls the two size functions directly, without drawing.
 */
import { BehaviorSubject, NEVER, of } from 'rxjs'
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { ButtonState } from '~/core-components/enums'
import { click, find, openPage, settle } from '~/core-components/test-components'
import { I18nComponent } from '~/core-utilities/i18n'
import { injector } from '~/domain/sync-notifiers'
import { english } from '~/i18n/en'
import type { TranslateService } from '~/platform/translation'
import { limitContent, placeFrame } from '~/state/modals/frame-size'
import { type DialogFormProps, FormModalHOC } from './form-modal'

/**
 * Keeps its last answer for whoever subscribes later, so an answer can be set before the dialog is
 * drawn.
 */
const answer$ = new BehaviorSubject<object>({})
// The mock is hoisted above the imports; answer$ is read only when a request is sent, by which
// time it exists.
vi.mock('~/platform/http-client', () => ({ sendHttpRequest: () => answer$ }))

const { draw } = openPage()
const onCancel = vi.fn()
const onSave = vi.fn()
const onBackdrop = vi.fn()
const saved = vi.fn()

const Form = vi.fn((_props: DialogFormProps<string, { name: string }>) => <input />)
const FormModal = FormModalHOC(Form, { modalHeaderLabel: 'projects.select.edit.label' })

/**
 * Gives back the props that the form got last, with `saved` already listening to its save trigger.
 */
const open = async (mode: ButtonState) => {
  await draw(
    // biome-ignore lint/a11y: stands for the backdrop
    <div onClick={onBackdrop}>
      <FormModal mode={mode} model={{ name: 'Mast' }} onSave={onSave} onCancel={onCancel} />
    </div>,
  )
  const given = Form.mock.lastCall?.[0]
  given?.triggerSave$.subscribe(saved)
  return given
}
const CANCEL = '.FormModal__cancelButton'
const SAVE = '.FormModal__saveButton'

describe('the dialog of a form', () => {
  beforeAll(() => {
    const text = (key: keyof typeof english) => english[key]
    // Counts as loaded at once, so labels appear in English without waiting.
    const $translate = { text, loaded$: of(undefined), isReady: () => true }
    I18nComponent.dependencies = { $translate: $translate as unknown as TranslateService }
  })
  beforeEach(() => {
    // Forgets the calls but keeps the implementations, so the mocked form still draws its input.
    vi.clearAllMocks()
  })

  it('tells the form of each press on Save, and cancels without a reason', async () => {
    const given = await open(ButtonState.START)
    expect(given).toMatchObject({
      model: { name: 'Mast' },
      isEditing: true,
      isSaving: false,
    })
    given?.onSave('Pole')
    expect(onSave).toHaveBeenCalledExactlyOnceWith('Pole', false)
    expect(find('.ModalHeader').textContent).toBe('Edit Project')
    await click(SAVE)
    expect(saved).toHaveBeenCalledOnce()
    await click(CANCEL)
    // The click event must not reach the owner as if it were a reason.
    expect(onCancel).toHaveBeenCalledExactlyOnceWith()
  })

  // Every state but START counts as saving for the form, also the two that only show how it went.
  it.each([ButtonState.WORKING, ButtonState.SUCCESS, ButtonState.ERROR])(
    'takes no press in the state %i',
    async (mode) => {
      expect(await open(mode)).toMatchObject({ isSaving: true })
      await click(SAVE)
      await click(CANCEL)
      expect(saved).not.toHaveBeenCalled()
      expect(onCancel).not.toHaveBeenCalled()
    },
  )

  it('shows its record as the server has it, and says when that has gone', async () => {
    // The notifier never reports a change, so news of the record comes only through answer$.
    injector({ get: () => ({ firebaseRef: () => ({ observe: () => NEVER }) }) } as never)
    const answer = (response: object) => settle(() => answer$.next({ response }))
    await answer({ item: { id: 'p1', name: 'Pole' } })
    const model = { id: 'p1', name: 'Mast' }
    const props = { mode: ButtonState.START, model, collection: 'projects', onSave, onCancel }
    await draw(<FormModal {...props} />)
    // The server's "Pole" takes the place of the "Mast" that the owner passed in.
    expect(Form.mock.lastCall?.[0].model).toMatchObject({ name: 'Pole' })
    const refreshed = vi.fn()
    await settle(() => Form.mock.lastCall?.[0].live?.refresh().then(refreshed))
    expect(refreshed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ name: 'Pole' }))
    expect(document.querySelector('.FormWarning')).toBeNull()
    // An answer without an item means that the record has gone; the form then falls back to the
    // model it was given.
    await answer({})
    expect(find('.FormWarning').textContent).toContain('This no longer exists')
    expect(Form.mock.lastCall?.[0].model).toEqual(model)
  })

  it('keeps clicks in its frame from the backdrop', async () => {
    await open(ButtonState.START)
    // Without a stop at the frame this click would bubble up to the div around the dialog.
    await click('input')
    expect(onBackdrop).not.toHaveBeenCalled()
  })
})

describe('above the keyboard of a phone', () => {
  // Of the 800 the keyboard takes 300, which leaves 500. The middle of that is 250, or 31.25% of
  // the window. Where 600 is asked for, the frame starts at the top and is held to 500.
  const sizes = { windowHeight: 800, keyboardHeight: 300, availableHeight: 200 }

  it.each([
    ['in the middle of what is free', sizes, { style: { top: '31.25%' } }],
    [
      'filling what is free',
      { ...sizes, availableHeight: 600 },
      { className: 'Modal_keyboardOpen', style: { top: '0%', maxHeight: 500 } },
    ],
    ['as the sheet has it without a keyboard', { ...sizes, keyboardHeight: 0 }, {}],
  ])('the frame stands %s', (_name, given, place) => expect(placeFrame(given)).toEqual(place))

  it('the content leaves room for the two bars', () => {
    // That is 101 less than the 500 above the keyboard.
    expect(limitContent(sizes)).toEqual({ maxHeight: 399 })
    // Without a keyboard no limit is set at all, not even one of the full height.
    expect(limitContent({ ...sizes, keyboardHeight: 0 })).toBeUndefined()
  })
})
