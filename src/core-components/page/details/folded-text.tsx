import { clsx } from 'clsx'
import {
  type MouseEvent,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { Button } from '~/core-components/buttons/button'
import './folded-text.css'

interface FoldedTextProps {
  className?: string
  label?: ReactNode
  isExpanded: boolean
  /** The button is there where it has a handler and something to show. */
  onToggle?(event: MouseEvent): unknown
  expandLabel?: ReactNode
  collapseLabel?: ReactNode
  /** Stands at the end of the line below the text. */
  aside?: ReactNode
  children: ReactNode
}

/** Whether more of the text is there than shows. */
function useIsCut() {
  const text = useRef<HTMLParagraphElement>(null)
  const [isCut, setIsCut] = useState(false)
  const [measure] = useState(() => () => {
    const { scrollHeight = 0, clientHeight = 0 } = text.current ?? {}
    // A page in the background has no height.
    if (clientHeight) setIsCut(scrollHeight > clientHeight)
  })
  // Another text may take as much room as the former one.
  useLayoutEffect(measure)
  useEffect(() => {
    const observer = new ResizeObserver(measure)
    if (text.current) observer.observe(text.current)
    return () => observer.disconnect()
  }, [measure])
  return [text, isCut] as const
}

/** A long text, of which two lines show until somebody wants the rest. */
export function FoldedText({
  className,
  label,
  isExpanded,
  onToggle,
  expandLabel,
  collapseLabel,
  aside,
  children,
}: FoldedTextProps) {
  const [text, isCut] = useIsCut()
  const hasToggle = onToggle && (isExpanded || isCut)
  return (
    <div className={clsx('FoldedText', className)}>
      {label && <span className="label">{label}</span>}
      <p ref={text} className={clsx('folded-text', isExpanded && 'folded-text-open')}>
        {children}
      </p>
      {(hasToggle || aside) && (
        <div className="FoldedText__foot">
          {hasToggle && (
            <Button
              className="button button-clear button-small"
              label={isExpanded ? collapseLabel : expandLabel}
              aria-expanded={isExpanded}
              onClick={onToggle}
            />
          )}
          {aside}
        </div>
      )}
    </div>
  )
}
