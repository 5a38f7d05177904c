import type { ReactNode } from 'react'
import { SvgIcon } from './icons'

/** Says of something that it is on this device alone, so that it never looks like what is saved. */
export const Unsent = ({ children }: { children: ReactNode }) => (
  <b className="unsent">
    <SvgIcon icon="Clock" />
    {children}
  </b>
)
