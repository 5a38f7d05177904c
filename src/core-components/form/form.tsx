import type { ReactNode, SubmitEvent } from 'react'
import './form.css'

interface FormElementProps {
  className?: string
  onSubmit(event: SubmitEvent<HTMLFormElement>): void
  children?: ReactNode
}

/**
 * The form element of a form's view. Enter saves in every field, also where the browser would object:
 * the fields judge their values themselves.
 */
export const Form = ({ className, onSubmit, children }: FormElementProps) => (
  <form className={className} noValidate onSubmit={onSubmit}>
    {children}
    {/* The Enter key, and the "Go" of a phone's keyboard, look for it. */}
    <input type="submit" className="Form__submit" tabIndex={-1} aria-hidden />
  </form>
)
