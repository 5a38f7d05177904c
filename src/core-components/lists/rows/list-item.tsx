import { clsx } from 'clsx'
import { type MouseEvent, type ReactNode, type TouchEvent, useState } from 'react'
import { pressable } from '~/core-components/buttons/pressable'
import type { Services } from '~/platform/services'
import './list-item.css'

type RowHandler<Param> = (event: MouseEvent | TouchEvent, bindParam?: Param) => unknown

export interface LongPress<Param = unknown> {
  event: TouchEvent
  bindParam?: Param
  onContextMenu?: RowHandler<Param>
}

/** Finds long presses where the platform reports none. */
export interface ContextMenuPolyfill {
  usePolyfill(): boolean
  getHandlers():
    | Record<
        'touchStartHandler' | 'touchMoveHandler' | 'touchEndHandler',
        (press: LongPress) => void
      >
    | undefined
}

declare module '~/platform/services' {
  interface Services {
    contextMenuPolyfillService: ContextMenuPolyfill
  }
}

export interface ListItemProps<Param = unknown> {
  className?: string
  title?: string
  /** It is the present choice. */
  isCurrent?: boolean
  /** Goes to both handlers after the event. */
  bindParam?: Param
  onClick?: RowHandler<Param>
  /** A right click, or a long press. */
  onContextMenu?: RowHandler<Param>
  children?: ReactNode
}

function getTouchHandlers() {
  const service = ListItem.dependencies.contextMenuPolyfillService
  // biome-ignore lint/correctness/useHookAtTopLevel: a question to a service, and no hook
  return service?.usePolyfill() ? service.getHandlers() : undefined
}

/** The row that cards and list items are built on. Its clicks do not reach what lies around it. */
export function ListItem<Param>({
  className,
  title,
  isCurrent,
  bindParam,
  onClick,
  onContextMenu,
  children,
}: ListItemProps<Param>) {
  const [isPressed, setIsPressed] = useState(false)
  const [touchHandlers] = useState(getTouchHandlers)

  const call = (handler: RowHandler<Param> | undefined, event: MouseEvent) => {
    event.stopPropagation()
    if (typeof handler !== 'function') return
    if (bindParam === undefined) handler(event)
    else handler(event, bindParam)
  }
  const touch = (name: keyof NonNullable<typeof touchHandlers>) =>
    touchHandlers &&
    ((event: TouchEvent) =>
      touchHandlers[name]({ event, bindParam, onContextMenu } as unknown as LongPress))

  return (
    // biome-ignore lint/a11y: `pressable` gives it a role and a key wherever it can be pressed
    <div
      {...pressable(Boolean(onClick))}
      className={clsx('BaseListItem', className, isPressed && 'BaseListItem_active')}
      title={title}
      aria-current={isCurrent || undefined}
      onClick={(event) => call(onClick, event)}
      onContextMenu={(event) => {
        event.preventDefault()
        call(onContextMenu, event)
      }}
      onMouseDown={() => setIsPressed(true)}
      onMouseUp={() => setIsPressed(false)}
      onTouchStart={touch('touchStartHandler')}
      onTouchMove={touch('touchMoveHandler')}
      onTouchEnd={touch('touchEndHandler')}
    >
      {children}
    </div>
  )
}

ListItem.$inject = ['contextMenuPolyfillService'] as const
ListItem.dependencies = {} as Partial<Pick<Services, 'contextMenuPolyfillService'>>
