import { clsx } from 'clsx'
import { ViewMode } from '~/core-components/enums'
import { pictures } from './pictures'
import './load-more.css'

/** Stands at the end of a list while its next page loads. */
export const LoadMoreComponent = ({ mode, className }: { mode: ViewMode; className?: string }) =>
  mode === ViewMode.LOADING_MORE && (
    <div className={clsx('loading-more-container', className)}>
      <img className="loading-more" src={pictures.loading} alt="Loading" />
    </div>
  )
