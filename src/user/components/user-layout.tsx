import type { ReactNode } from 'react'
import { ViewHeader } from '~/core-components/page/view-header'
import './user-layout.css'

interface UserLayoutProps {
  title: string
  children?: ReactNode
}

/** The frame of the member's own pages. */
export const UserLayout = ({ title, children }: UserLayoutProps) => (
  <div className="UserLayout">
    <ViewHeader>
      <h1 className="ViewHeader__title">{title}</h1>
    </ViewHeader>
    <main className="UserLayout__content">{children}</main>
  </div>
)
