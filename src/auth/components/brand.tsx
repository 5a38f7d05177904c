import { clsx } from 'clsx'
import { APP_NAME } from '~/core-utilities/constants'
import './brand.css'

/** The app's mark above its name. */
export const Brand = ({ className }: { className?: string }) => (
  <h1 className={clsx('Brand', className)}>{APP_NAME}</h1>
)
