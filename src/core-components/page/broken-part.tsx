import type { ReactNode } from 'react'
import { Button } from '~/core-components/buttons/button'
import { SvgIcon } from '~/core-components/marks/icons'
import { I18nMessage } from '~/core-utilities/i18n'
import { ErrorBoundary } from '~/state/components/error-boundary'
import './broken-part.css'

/** Says where a component could not be drawn, and offers to draw it again. */
export const PartBoundary = ({ children }: { children: ReactNode }) => (
  <ErrorBoundary
    renderFailure={(retry) => (
      <div className="BrokenPart" role="alert">
        <SvgIcon icon="Alert" className="BrokenPart__icon" />
        <I18nMessage message="default.error.message" />
        <Button
          className="BrokenPart__retry"
          label={<I18nMessage message="default.retry.label" />}
          onClick={retry}
        />
      </div>
    )}
  >
    {children}
  </ErrorBoundary>
)
