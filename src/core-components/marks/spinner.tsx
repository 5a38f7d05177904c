import { clsx } from 'clsx'
import { createElement } from 'react'
import { defineElements } from '~/platform/ui-kit'
import './spinner.css'

defineElements.spinner()

export type SpinnerStyle = 'spiral' | 'crescent' | 'dots' | 'lines'

/** Turns while something is under way; the words beside it say what. */
export const Spinner = ({ name, className }: { name: SpinnerStyle; className?: string }) =>
  name === 'spiral' ? (
    <span className={clsx('Spinner_spiral', className)} aria-hidden />
  ) : (
    // React writes `true` as an empty text to an element that it does not know.
    createElement('ion-spinner', { name, class: className, 'aria-hidden': 'true' })
  )
