/*
 * Runs the form in a page with mocked operations and checks what is sent, shown and focused. Most
 * cases draw AuthFormComponent directly and set the request states as props; one draws the
 * connected AuthForm over a hand-made store, to see how the app's state becomes the button's
 * state. The mocks are shared by the tests and cleared before each, so calls are counted per test.
 */
import { BehaviorSubject } from 'rxjs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ButtonState } from '~/core-components/enums'
import { click, find, openPage, pass, send, settle, type } from '~/core-components/test-components'
import { StoreProvider } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import { AuthFormComponent, type AuthFormProps, type AuthFormSupply } from './auth-form'
import { AuthForm } from './auth-form-container'

const page = openPage()

const { START, WORKING, SUCCESS, ERROR } = ButtonState
const operations = { onLogin: vi.fn(), onSignup: vi.fn(), onResetPassword: vi.fn() }
/**
 * No request is running unless a test overrides one of these.
 */
const modes = { loginUserMode: START, signupUserMode: START, resetPasswordMode: START }

/**
 * The given props are spread last, so they win over the idle modes and the shared mocks.
 */
const draw = (props: Partial<AuthFormProps & AuthFormSupply> = {}) =>
  page.draw(<AuthFormComponent {...modes} {...operations} {...props} />)

/**
 * Stands for the Enter key. The event must bubble to reach React's listener at the root, and be
 * cancelable for preventDefault to have an effect.
 */
const submit = () => send('form', new SubmitEvent('submit', { bubbles: true, cancelable: true }))
const okay = () => find('.AuthForm__okay') as HTMLButtonElement
const shown = () => document.body.textContent ?? ''

beforeEach(() => {
  vi.clearAllMocks()
})

describe('the sign-in form', () => {
  it('sends what was typed, by its button or the Enter key, but not twice', async () => {
    await draw()
    await submit()
    // A log-in counts as valid even when empty, and untouched fields are absent from the values,
    // hence undefined.
    expect(operations.onLogin).toHaveBeenCalledWith({ email: undefined, password: undefined })
    await type('[autocomplete=username]', 'ann@example.com')
    await type('[autocomplete=current-password]', 'field-work')
    await click(okay())
    expect(operations.onLogin).toHaveBeenLastCalledWith({
      email: 'ann@example.com',
      password: 'field-work',
    })
    // Neither a running request nor one that has succeeded lets another submit through.
    for (const loginUserMode of [WORKING, SUCCESS]) {
      await draw({ loginUserMode })
      await submit()
    }
    // One call for the empty form and one for the click; the two submits in the loop add none.
    expect(operations.onLogin).toHaveBeenCalledTimes(2)
  })

  it('works until the app knows the member, however long the database takes', async () => {
    const request = { status: RequestStatus.PENDING, err: null }
    const requests = { loginUser: request, signupUser: request, resetPassword: request }
    // Being authenticated and having a user are set apart, because the button has to wait for
    // both.
    const stateOf = (isAuthenticated: boolean, user: object | null, err: unknown = null) => ({
      auth: { ...requests, data: { firebaseToken: 'token', isAuthenticated, err } },
      model: { user },
    })
    const state$ = new BehaviorSubject(stateOf(false, null))
    // The subject becomes its own state$ property, so the store can be read as an observable and
    // as an object with state$ and dispatch.
    const store = Object.assign(state$, { state$, dispatch: vi.fn() })
    await page.draw(
      <StoreProvider store={store as never}>
        <AuthForm />
      </StoreProvider>,
    )
    // Taken before any new state: the request is pending and nobody is authenticated yet.
    const isWorking = [okay().ariaBusy]
    for (const state of [
      stateOf(true, null),
      stateOf(true, {}),
      stateOf(false, null, new Error('refused')),
    ]) {
      await settle(() => state$.next(state))
      isWorking.push(okay().ariaBusy)
    }
    // In order: pending; authenticated but without a user, so still busy; the user is there; and
    // an error, which ends the wait although the request's status still says PENDING.
    expect(isWorking).toEqual(['true', 'true', 'false', 'false'])
  })

  it('says what went wrong where it is read out', async () => {
    await draw({ loginUserMode: ERROR, loginUserErrorCode: 'auth.error.credentials.message' })
    expect(find('[role=alert]').textContent).toBe('Wrong email or password.')
  })

  it('says beside a field what the server finds wrong with it', async () => {
    // The field must equal the input's name, since that is what getError is asked with.
    const named = { field: 'email', code: 'onboarding.join.email.taken.message' }
    const signupFailure = { response: { fieldErrors: [named] } }
    await draw({ initialMode: 'SIGNUP', signupUserMode: ERROR, signupFailure })
    await pass(300)
    expect(find('.FormField__input_error').textContent).toContain(
      'There is an account with this email',
    )
    // The refused field also gets the focus, so that it can be corrected at once.
    expect(document.activeElement).toBe(find('[name=email]'))
    await type('[name=email]', 'ann.lee@example.com')
    await pass(300)
    // The refusal was about the old address, so it goes once another is typed, though the failure
    // prop hasn't changed.
    expect(document.querySelector('.FormField__input_error')).toBeNull()
  })

  it('asks for a new password with the address that was typed, and leads back', async () => {
    await draw({ loginUserErrorCode: 'auth.error.credentials.message' })
    await click('.AuthForm__forgot')
    // No address has been typed yet, and a reset can't be sent without one.
    expect(okay().disabled).toBe(true)
    // The error code is still passed in, but the alert is drawn for logging in alone.
    expect(shown()).not.toContain('Wrong email or password.')
    await click('.AuthForm__back')
    await type('[type=password]', 'secret')
    // Typed in LOGIN mode and sent from FORGOT_PASSWORD: the modes share their values. The
    // password typed above is left out of the request.
    await type('[type=email]', 'ann@example.com')
    await click('.AuthForm__forgot')
    await submit()
    expect(operations.onResetPassword).toHaveBeenCalledWith({ email: 'ann@example.com' })
  })

  it('can be closed in a dialog, except while it works', async () => {
    const onCancel = vi.fn()
    await draw({ showCloseButton: true, onCancel, loginUserMode: WORKING })
    await click('.AuthForm__close')
    expect(onCancel).not.toHaveBeenCalled()
    await draw({ showCloseButton: true, onCancel })
    await click('.AuthForm__close')
    // Called without arguments: the click event is not handed on.
    expect(onCancel).toHaveBeenCalledWith()
  })
})

describe('a sign-up', () => {
  const [password, confirmation] = ['[name=password]', '[name=passwordConfirm]']
  const leave = async (selector: string) => {
    // Fields validate on blur. React listens for focusout, which bubbles, where a plain blur event
    // would not.
    await send(selector, new FocusEvent('focusout', { bubbles: true }))
    await pass(300)
  }

  it('needs every field, the same password twice and the accepted terms', async () => {
    await draw({ initialMode: 'SIGNUP' })
    await type('[name=email]', 'ann@example.com')
    // Three characters are below the minimum of six. That brings the warning, yet this same
    // password is sent at the end.
    await type(password, 'abc')
    await leave(password)
    expect(shown()).toContain('This must be at least 6 characters')
    await type(confirmation, 'abd')
    await leave(confirmation)
    expect(shown()).toContain('Passwords must match')
    await type('[name=firstName]', 'Ann')
    await type('[name=lastName]', 'Field')
    await click('[type=checkbox]')
    // Everything is filled in and accepted, so the differing passwords "abc" and "abd" are what
    // keeps the button off.
    expect(okay().disabled).toBe(true)

    await type(confirmation, 'abc')
    await leave(confirmation)
    expect(shown()).not.toContain('Passwords must match')
    await submit()
    // The confirmation is not sent, and the display name is put together from the two names.
    expect(operations.onSignup).toHaveBeenCalledWith({
      email: 'ann@example.com',
      password: 'abc',
      firstName: 'Ann',
      lastName: 'Field',
      displayName: 'Ann Field',
      acceptTosAndPrivacy: true,
    })
  })
})
