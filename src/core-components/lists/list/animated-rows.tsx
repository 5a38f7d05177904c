import { Children, type ReactNode, useRef } from 'react'
import { CSSTransition, TransitionGroup } from 'react-transition-group'
import './animated-rows.css'

/** How the rows of all lists that animate enter and leave. */
export const listAnimation = {
  name: 'ListAnimation',
  /** Whether the rows that are there at first enter too. */
  appear: false,
  /** Durations in ms. */
  timeout: { appear: 200, enter: 200, exit: 200 },
}

const AnimatedRow = ({ name, children, ...transition }: { name: string; children: ReactNode }) => {
  const row = useRef<HTMLDivElement>(null)
  return (
    <CSSTransition {...transition} {...listAnimation} classNames={name} nodeRef={row}>
      <div ref={row}>{children}</div>
    </CSSTransition>
  )
}

interface AnimatedRowsProps {
  className?: string
  /** The first part of the names of the classes that rows carry on their way. */
  name?: string
  children?: ReactNode
}

/** Holds rows that enter and leave with an animation. */
export const AnimatedRows = ({
  className,
  name = listAnimation.name,
  children,
}: AnimatedRowsProps) => (
  <TransitionGroup className={className}>
    {Children.map(children, (row) => row && <AnimatedRow name={name}>{row}</AnimatedRow>)}
  </TransitionGroup>
)
