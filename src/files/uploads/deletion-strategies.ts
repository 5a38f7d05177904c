/** Which of the kept files go. */
export const DELETION_STRATEGIES = Object.freeze({
  /** Those older than a duration. */
  DURATION: 'duration',
  /** The oldest, until the rest takes no more than a size. */
  QUOTA: 'quota',
  ALL: 'all',
})

export interface DeletionSettings {
  strategy: string
  /** In ms. */
  duration: number
  /** In bytes. */
  maxSize?: number
}

interface KeptFile {
  size: number
  dateCreated: number
}

/** Takes the files from the oldest to the newest. */
export function chooseDeletions<File extends KeptFile>(
  files: readonly File[],
  strategy: string,
  { duration, maxSize = Number.POSITIVE_INFINITY }: DeletionSettings,
) {
  if (strategy === DELETION_STRATEGIES.ALL) return [...files]
  if (strategy === DELETION_STRATEGIES.DURATION) {
    const firstToStay = files.findIndex(({ dateCreated }) => Date.now() - dateCreated <= duration)
    return files.slice(0, firstToStay < 0 ? files.length : firstToStay)
  }
  if (strategy !== DELETION_STRATEGIES.QUOTA) return []
  let left = files.reduce((total, { size }) => total + size, 0)
  const firstToStay = files.findIndex(({ size }) => {
    if (left <= maxSize) return true
    left -= size
    return false
  })
  return files.slice(0, firstToStay < 0 ? files.length : firstToStay)
}
