import { clsx } from 'clsx'
import { type ComponentProps, type DragEvent, useState } from 'react'
import type { NavigationBreadcrumbPath } from './breadcrumb'
import { Page } from './frame'

interface DragHandlers {
  onDragEnter?(event: DragEvent): void
  onDragLeave?(event: DragEvent): void
  onDragOver?(event: DragEvent): void
  onDrop?(event: DragEvent): void
}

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

/** Whether something is dragged over an element, and the handlers for it. */
function useDraggable(onDrop: DragHandlers['onDrop']) {
  const [isDragging, setIsDragging] = useState(false)
  const follow = (isOver: boolean) => (event: DragEvent) => {
    // Or the browser would open what is dropped.
    event.preventDefault()
    event.stopPropagation()
    setIsDragging(isOver)
  }
  const handlers: DragHandlers = {
    onDragEnter: follow(true),
    onDragOver: follow(true),
    onDragLeave: follow(false),
    onDrop(event) {
      follow(false)(event)
      onDrop?.(event)
    },
  }
  return { isDragging, handlers }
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
