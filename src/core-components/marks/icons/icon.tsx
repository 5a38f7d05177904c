import { clsx } from 'clsx'

/** A glyph of the icon font. What it means stands beside it, or in the title of its button. */
export const IconView = ({ icon, className = '' }: { icon: string; className?: string }) => (
  <i className={clsx('Icon', icon, className)} aria-hidden />
)
