import { clsx } from 'clsx'
import { SvgIcon } from '~/core-components/marks/icons'
import './place-line.css'

interface PlaceLineProps {
  className?: string
  organizationName?: string
  /** The full name of a project, or of an asset within one. */
  parentName?: string | null
}

/**
 * Where work belongs. An asset often alone tells work of one name apart: what finds no room is cut off
 * before it.
 */
export function PlaceLine({ className, organizationName, parentName }: PlaceLineProps) {
  const [project, ...asset] = (parentName ?? '').split(/(?= \| )/)
  return (
    <span className={clsx('item-line PlaceLine', className)}>
      <SvgIcon icon="Parent" />
      <span className="PlaceLine__above">
        {organizationName && `${organizationName} / `}
        {project}
      </span>
      {asset.length > 0 && <span className="PlaceLine__asset">{asset.join('')}</span>}
    </span>
  )
}
