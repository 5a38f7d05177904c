import { cutName } from '~/core-utilities/lists/file-utilities'

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must go
const FORBIDDEN = /[/?<>\\:*|"\u0000-\u001f\u0080-\u009f]/g
const ONLY_DOTS = /^\.+$/
/** Names that some systems keep for devices. */
const RESERVED = /^(con|prn|aux|nul|com\d|lpt\d)(\..*)?$/i
/** 255 bytes at two a character. */
const LONGEST = 127

/** A name that every device can store; the empty text when nothing usable is left. */
export function sanitizeFileName(name: string) {
  const allowed = name.replace(FORBIDDEN, '')
  return ONLY_DOTS.test(allowed) || RESERVED.test(allowed) ? '' : cutName(allowed, LONGEST)
}

/** The path's usable segments; steps upwards are dropped. */
export const sanitizeFilePath = <Path extends string | null | undefined>(path: Path) =>
  path ? path.split('/').map(sanitizeFileName).filter(Boolean).join('/') : path
