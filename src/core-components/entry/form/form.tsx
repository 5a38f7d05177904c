import type { ComponentProps } from 'react'
import './form.css'

/**
 * The form element of a form's view. Enter saves in every field, also where the browser would object:
 * the fields judge their values themselves.
 */
export const Form = ({ children, ...rest }: ComponentProps<'form'>) => (
  <form {...rest} noValidate>
    {children}
    {/* The Enter key, and the "Go" of a phone's keyboard, look for it. */}
    <input type="submit" className="Form__submit" tabIndex={-1} aria-hidden />
  </form>
)
