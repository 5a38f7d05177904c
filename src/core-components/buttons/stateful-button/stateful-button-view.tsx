/*
 * Draws the two-sided button for a given mode and keeps no state of its own. The front holds the
 * start label; the back holds the label and class of the mode at hand. Its owner passes the mode
 * in and decides in onClick what a press means, so the same look serves whichever way the mode is
 * arrived at.
 */
import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import { ButtonState } from '~/core-components/enums'
import { Spinner } from '~/core-components/marks/spinner'
import { I18nMessage } from '~/core-utilities/i18n'
import './stateful-button.css'

export type labelType = ReactNode

/**
 * Everything here is optional and only changes the look, so an owner can pass it through
 * untouched.
 */
export interface StatefulButtonLook {
  className?: string
  buttonClassName?: string
  frontClassName?: string
  backClassName?: string
  startClassName?: string
  confirmClassName?: string
  workingClassName?: string
  workingIconClassName?: string
  successClassName?: string
  failureClassName?: string
  disabled?: boolean
  startLabel?: labelType
  confirmLabel?: labelType
  workingLabel?: labelType
  successLabel?: labelType
  errorLabel?: labelType
}

interface StatefulButtonFace extends StatefulButtonLook {
  mode: ButtonState
  /**
   * Matters only in the start mode, where it picks what the hidden back holds ready.
   */
  useConfirmation?: boolean
  onClick(event: MouseEvent<HTMLButtonElement>): void
}

const { START, CONFIRM, WORKING, SUCCESS, ERROR } = ButtonState

/**
 * A class given for a part replaces its default instead of joining it; only `className` is added
 * to the rest. Defaults stand in for undefined alone, so a label of null leaves its face blank.
 */
export function StatefulButtonView({
  className,
  buttonClassName = 'StatefulButton_style',
  frontClassName = 'StatefulButton__front_style',
  backClassName = 'StatefulButton__back_style',
  startClassName = 'StatefulButton_start',
  confirmClassName = 'StatefulButton_confirm',
  workingClassName = 'StatefulButton_working',
  workingIconClassName,
  successClassName = 'StatefulButton_success',
  failureClassName = 'StatefulButton_failure',
  disabled,
  startLabel = <I18nMessage message="default.okay.label" />,
  confirmLabel = <I18nMessage message="default.confirm.label" />,
  workingLabel = <I18nMessage message="default.working.label" />,
  successLabel = <I18nMessage message="default.success.label" />,
  errorLabel = <I18nMessage message="default.error.label" />,
  mode,
  useConfirmation,
  onClick,
}: StatefulButtonFace) {
  // START has no entry, since it shows the front. Its value is 0, so the `||` below passes over
  // it: with useConfirmation the back holds the confirm face, otherwise the working one. Any other
  // mode looks up its own pair.
  const backs = {
    [CONFIRM]: [confirmClassName, confirmLabel],
    [WORKING]: [workingClassName, workingLabel],
    [SUCCESS]: [successClassName, successLabel],
    [ERROR]: [failureClassName, errorLabel],
  } as const
  // Both sides stay in the document at all times; this flag turns the button and tells screen
  // readers which side to skip.
  const isFlipped = mode !== START
  // Hidden, the back already carries what the first click will reveal.
  const [modeClass, label] = backs[mode || (useConfirmation ? CONFIRM : WORKING)]
  // Sets aria-busy, the label's working class and the spinner together, so they cannot disagree.
  const isWorking = mode === WORKING

  return (
    <Button
      className={clsx(
        'StatefulButton',
        className,
        buttonClassName,
        isFlipped && 'StatefulButton_flipped',
      )}
      activeClassName="StatefulButton_active"
      disabledClassName="StatefulButton_disabled"
      disabled={disabled}
      useClickBlock
      onClick={onClick}
      aria-live="polite"
      aria-busy={isWorking}
    >
      <span className="StatefulButton__face">
        <span
          className={clsx('StatefulButton__front', frontClassName, startClassName)}
          aria-hidden={isFlipped}
        >
          <span className="StatefulButton__content">{startLabel}</span>
        </span>
        <span
          className={clsx('StatefulButton__back', backClassName, modeClass)}
          aria-hidden={!isFlipped}
        >
          <span className="StatefulButton__content">
            {/* A text of its own for each face: a changed one comes a little later. */}
            <span key={mode} className={clsx(isWorking && 'StatefulButton__label_working')}>
              {label}
            </span>
            {isWorking && <Spinner name="crescent" className={workingIconClassName} />}
          </span>
        </span>
      </span>
    </Button>
  )
}
