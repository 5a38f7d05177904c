import { getId } from '~/core-utilities/links'

/** A stored file, or one that is still on its way. */
export interface ViewedFile {
  id?: string
  $id?: string
  /** Of a pending upload. */
  key?: number
  url?: string | null
  fileUri?: string | null
  collection?: string
}

const identityOf = (file: ViewedFile) => file.key ?? getId(file)
const addressOf = ({ url, fileUri }: ViewedFile) => url ?? fileUri ?? null

/** The pictures of a list as they stand around the chosen one, which comes first. */
export function orderImages(file: ViewedFile, files?: readonly ViewedFile[]) {
  if (!files) return [addressOf(file)]
  const chosen = files.findLastIndex((other) => identityOf(other) === identityOf(file))
  const list = chosen < 0 ? [file, ...files] : files
  const first = Math.max(0, chosen)
  return [...list.slice(first), ...list.slice(0, first)].map(addressOf)
}
