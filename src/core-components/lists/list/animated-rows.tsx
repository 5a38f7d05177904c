import { clsx } from 'clsx'
import { cloneElement, type ReactElement, useEffect, useMemo, useRef } from 'react'
import { Transition, TransitionGroup } from 'react-transition-group'
import './animated-rows.css'

/** How the rows of all lists that animate enter and leave. */
export const listAnimation = {
  name: 'ListAnimation',
  /** Whether the rows that are there at first enter too. */
  appear: false,
  /** Durations in ms. */
  timeout: { appear: 200, enter: 200, exit: 200 },
}

interface AnimatedRowProps {
  className?: string
  name: string
  enter: boolean
  exit?: boolean
  children: ReactElement
}

/** An animation begins by its class alone: a transition would have each row laid out before. */
const AnimatedRow = ({ className, name, children, ...transition }: AnimatedRowProps) => {
  const row = useRef<HTMLDivElement>(null)
  return (
    <Transition {...listAnimation} {...transition} nodeRef={row}>
      {(phase) => (
        <div ref={row} className={clsx(className, phase.endsWith('ing') && `${name}-${phase}`)}>
          {children}
        </div>
      )}
    </Transition>
  )
}

interface AnimatedRowsProps {
  /** The first part of the names of the classes that rows carry on their way. */
  name: string
  /** Of all rows of the list, also of those that are not drawn. */
  keys: readonly string[]
  /** What is drawn: rows, and what stands for others. */
  rows: readonly ReactElement<{ className?: string }>[]
}

/** Animates rows that come into their list or go from it, and none that is only scrolled to. */
export function AnimatedRows({ name, keys, rows }: AnimatedRowsProps) {
  const listed = useMemo(() => new Set<string | null>(keys), [keys])
  const before = useRef(listed)
  useEffect(() => {
    before.current = listed
  }, [listed])
  const isNew = ({ key }: ReactElement) => listed.has(key) && !before.current.has(key)
  const isGone = ({ key }: ReactElement) => !listed.has(key) && before.current.has(key)
  return (
    <TransitionGroup
      component={null}
      childFactory={(row: ReactElement<AnimatedRowProps>) =>
        cloneElement(row, { exit: isGone(row.props.children) })
      }
    >
      {rows.map((row) => (
        <AnimatedRow key={row.key} className={row.props.className} name={name} enter={isNew(row)}>
          {row}
        </AnimatedRow>
      ))}
    </TransitionGroup>
  )
}
