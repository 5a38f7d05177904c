import { clsx } from 'clsx'
import type { ComponentProps } from 'react'
import { type DragHandlers, useDraggable } from '~/core-components/helpers'
import type { NavigationBreadcrumbPath } from './breadcrumb'
import { Page } from './frame'

interface ProjectLayoutProps
  extends Omit<ComponentProps<typeof Page>, 'block' | 'scrollAreaProps'>,
    DragHandlers {
  /** From the top down; its place waits for it. */
  breadcrumbPath?: readonly NavigationBreadcrumbPath[] | null
  /** Whether files can be dropped on the content. */
  useDnD?: boolean
  dropPanelClassName?: string
  isDraggingPanelClassName?: string
}

/** The frame of the pages of projects, assets, tasks and requirements. */
export function ProjectLayout({
  breadcrumbPath = null,
  useDnD = false,
  dropPanelClassName,
  isDraggingPanelClassName,
  onDragEnter,
  onDragLeave,
  onDragOver,
  onDrop,
  ...page
}: ProjectLayoutProps) {
  const { isDragging, handlers } = useDraggable(onDrop)
  const scrollAreaProps = useDnD
    ? { ...handlers, className: clsx(dropPanelClassName, isDragging && isDraggingPanelClassName) }
    : { onDragEnter, onDragLeave, onDragOver, onDrop }
  return (
    <Page
      {...page}
      block="ProjectLayout"
      breadcrumbPath={breadcrumbPath}
      scrollAreaProps={scrollAreaProps}
    />
  )
}
