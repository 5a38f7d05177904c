import type { ReactNode, SubmitEvent } from 'react'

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
    <button type="submit" hidden />
  </form>
)
