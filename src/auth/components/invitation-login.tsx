/*
 * Shows the visitor of an invitation where they stand and what they can do next, all derived from
 * the mode. While loading, or when the visitor is already signed in, there is just a progress
 * mark. Otherwise a greeting comes first, then the invitation's names if the mode is listed in
 * INVITED, then the choices picked by Ways. The component holds no state and leaves each step to
 * the callbacks it is given.
 */
import { clsx } from 'clsx'
import type { InviteLoginStatus } from '~/auth/enums'
import { Button } from '~/core-components/buttons/button'
import { Spinner } from '~/core-components/marks/spinner'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { Brand } from './brand'
import './entrance-page.css'

export interface InvitationLoginProps {
  mode: InviteLoginStatus
  organizationName: string
  inviterName: string
  signUp(): void
  login(): void
  goToLogin(): void
  requestNewCode(): void
}

/** Where nothing is left but to log in, and why. */
const DEAD_ENDS: Partial<Record<InviteLoginStatus, readonly MessageKey[]>> = {
  NO_CODE: ['onboarding.invite.dne.message'],
  NO_INVITE: ['onboarding.invite.dne.message', 'onboarding.invite.request.contact.message'],
  REQUESTING_CODE_SUCCESS: ['onboarding.invite.request.success.message'],
  REQUESTING_CODE_ERROR: ['onboarding.invite.request.error.message'],
}

/**
 * Modes in which the organization and the inviter are named. NO_CODE, NO_INVITE and ERROR are left
 * out, so there the names aren't shown even if they are passed.
 */
const INVITED: readonly InviteLoginStatus[] = [
  'VALID_CODE_NEED_AUTH',
  'EXPIRED_CODE',
  'REQUESTING_CODE',
  'REQUESTING_CODE_SUCCESS',
  'REQUESTING_CODE_ERROR',
]

interface WayProps {
  /**
   * Each key becomes a paragraph and also serves as its React key, so a key must not occur twice
   * in one list.
   */
  texts: readonly MessageKey[]
  label: MessageKey
  /**
   * Takes away the primary look, so that one of two choices stands out.
   */
  isSecond?: boolean
  isWorking?: boolean
  onClick(): void
}

/**
 * One choice: its explanation above its button. While it works, dots take the place of the arrow.
 */
const Way = ({ texts, label, isSecond, isWorking, onClick }: WayProps) => (
  <div className="EntrancePage__choice">
    {texts.map((message) => (
      <p key={message}>
        <I18nMessage message={message} />
      </p>
    ))}
    <Button
      className={clsx('button button-large', !isSecond && 'button-primary')}
      label={<I18nMessage message={label} />}
      rightIconClass={isWorking ? undefined : 'ion-android-arrow-forward'}
      onClick={onClick}
    >
      {isWorking && <Spinner name="dots" />}
    </Button>
  </div>
)

/**
 * Picks the choices for a mode. The view calls on it only after ruling out LOADING and
 * VALID_CODE_HAVE_AUTH, which would otherwise fall through to the error text at the end.
 */
const Ways = ({ mode, signUp, login, goToLogin, requestNewCode }: InvitationLoginProps) => {
  if (mode === 'VALID_CODE_NEED_AUTH')
    return (
      <>
        <Way
          texts={['onboarding.welcome.newuser']}
          label="onboarding.welcome.signup"
          onClick={signUp}
        />
        <Way
          texts={['onboarding.welcome.have.account']}
          label="onboarding.welcome.login"
          isSecond
          onClick={login}
        />
      </>
    )
  // Both modes share one element, so React keeps the same button when the request starts, and just
  // its label and mark change.
  if (mode === 'EXPIRED_CODE' || mode === 'REQUESTING_CODE')
    return (
      <Way
        texts={['onboarding.invite.expired.header']}
        label={
          mode === 'EXPIRED_CODE'
            ? 'onboarding.invite.request.prompt.message'
            : 'onboarding.invite.request.progress.message'
        }
        isWorking={mode === 'REQUESTING_CODE'}
        onClick={requestNewCode}
      />
    )
  // Whatever is left leads to the log-in. NO_INVITE gives two paragraphs from DEAD_ENDS; ERROR has
  // no entry there and gets the general error message, as does a mode unknown to this code.
  return (
    <Way
      texts={DEAD_ENDS[mode] ?? ['onboarding.error.message']}
      label="onboarding.welcome.to.login"
      onClick={goToLogin}
    />
  )
}

/** What an invitation's link shows to someone who is not signed in. */
export const InvitationLoginView = (props: InvitationLoginProps) => (
  <main className="EntrancePage">
    <Brand />
    {props.mode === 'LOADING' || props.mode === 'VALID_CODE_HAVE_AUTH' ? (
      <p className="EntrancePage__progress" role="status">
        <Spinner name="spiral" />
        <I18nMessage message="default.loading.label" />
      </p>
    ) : (
      <div className="EntrancePage__body" aria-live="polite">
        <h2>
          <I18nMessage message="onboarding.welcome.header" />
        </h2>
        {INVITED.includes(props.mode) && (
          <p>
            <I18nMessage
              message="onboarding.welcome.invitation"
              params={{ organizationName: props.organizationName, inviterName: props.inviterName }}
            />
          </p>
        )}
        <Ways {...props} />
      </div>
    )}
  </main>
)
