import { clsx } from 'clsx'
import { Button, type ButtonProps } from './button'

/** An icon alone. Its title says what it does. */
export const IconButton = <Param,>({
  isFramed,
  className,
  ...props
}: ButtonProps<Param> & { title: string | undefined; isFramed?: boolean }) => (
  <Button
    {...(props as ButtonProps<Param>)}
    className={clsx('button button-icon', !isFramed && 'button-clear', className)}
  />
)
