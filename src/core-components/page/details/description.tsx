import type { ReactNode } from 'react'
import { useToggle } from '~/core-components/helpers'
import { I18nMessage } from '~/core-utilities/i18n'
import { FoldedText } from './folded-text'

/** A record's description, folded as long as nobody wants to read all of it. */
export function Description({ label, children }: { label: ReactNode; children: string }) {
  const [isExpanded, onToggle] = useToggle()
  return (
    <FoldedText
      label={label}
      isExpanded={isExpanded}
      onToggle={onToggle}
      expandLabel={<I18nMessage message="default.button.expand.label" />}
      collapseLabel={<I18nMessage message="default.button.collapse.label" />}
    >
      {children}
    </FoldedText>
  )
}
