import { type DragEvent, useState } from 'react'

export interface DragHandlers {
  onDragEnter?(event: DragEvent): void
  onDragLeave?(event: DragEvent): void
  onDragOver?(event: DragEvent): void
  onDrop?(event: DragEvent): void
}

/** Whether something is dragged over an element, and the handlers for it. */
export function useDraggable(onDrop: DragHandlers['onDrop']) {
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
    // Each part of the element tells that it is left, also for another part.
    onDragLeave: (event) =>
      follow(event.currentTarget.contains(event.relatedTarget as Node | null))(event),
    onDrop(event) {
      follow(false)(event)
      onDrop?.(event)
    },
  }
  return { isDragging, handlers }
}
