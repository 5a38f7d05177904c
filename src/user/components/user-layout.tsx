import type { ComponentProps } from 'react'
import { Page } from '~/core-components/page/frame'

/** The frame of the member's own pages. */
export const UserLayout = (props: ComponentProps<typeof Page>) => (
  <Page block="UserLayout" {...props} />
)
