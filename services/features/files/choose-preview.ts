import { type Branch, type Input, isBranch, type Value } from '../../model'

const largerSide = (preview: Value) =>
  isBranch(preview) ? Math.max(Number(preview.w), Number(preview.h)) : 0

/** The smallest preview that fills the asked size; none where the whole file has to do. */
export function choosePreview({ tb, pv }: Branch, { crop, width, height }: Input) {
  const asked = Math.max(Number(width) || 0, Number(height) || 0)
  const previews = crop === 'true' ? tb : pv
  if (asked === 0 || !isBranch(previews)) return undefined
  return Object.entries(previews)
    .map(([id, preview]) => ({ id, side: largerSide(preview) }))
    .filter(({ side }) => side >= asked)
    .sort((one, other) => one.side - other.side)[0]?.id
}
