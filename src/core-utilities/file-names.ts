/** The text after the last dot; a name that only begins with a dot has no extension. */
export function getExtension(filename: unknown) {
  if (typeof filename !== 'string') return ''
  const dot = filename.lastIndexOf('.')
  return dot > 0 ? filename.slice(dot + 1) : ''
}

export function getBaseName(filename: unknown, ext?: string) {
  if (typeof filename !== 'string') return ''
  const extension = ext || getExtension(filename)
  return extension ? filename.slice(0, -extension.length - 1) : filename
}

/** "photo.jpg" with " (1)" gives "photo (1).jpg". */
export function appendToName<Name>(filename: Name, append: unknown) {
  if (typeof filename !== 'string' || typeof append !== 'string') return filename
  const extension = getExtension(filename)
  const name = getBaseName(filename, extension) + append
  return extension ? `${name}.${extension}` : name
}

/** Half a sign, such as a cut may leave: no address can hold it. */
const HALF_A_SIGN = /[\ud800-\udbff]$/

export const cutName = (name: string, length: number) =>
  name.slice(0, length).replace(HALF_A_SIGN, '')

export const truncateName = <Name>(name: Name, length: number) =>
  typeof name === 'string' && name.length > length ? `${cutName(name, length - 1)}…` : name

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must go
const FORBIDDEN = /[/?<>\\:*|"\u0000-\u001f\u0080-\u009f]/g
const ONLY_DOTS = /^\.+$/
/** Names that some systems keep for devices. */
const RESERVED = /^(con|prn|aux|nul|com\d|lpt\d)(\..*)?$/i
/** 255 bytes at two a character. */
const LONGEST = 127

/** What the systems of phones store as one name, in bytes: many letters take three. */
const MOST_BYTES = 255
/** For the number of a name that is taken. */
const NUMBER_BYTES = ' (12)'.length

/** As much of a name as so many bytes hold. */
export const cutToBytes = (name: string, bytes: number) =>
  name.slice(0, new TextEncoder().encodeInto(name, new Uint8Array(bytes)).read)

/** A name that every device can store; the empty text when nothing usable is left. */
export function sanitizeFileName(name: string) {
  const allowed = name.replace(FORBIDDEN, '')
  return ONLY_DOTS.test(allowed) || RESERVED.test(allowed) ? '' : cutName(allowed, LONGEST)
}

/** Signs that turn the text after them around: with one, "exe.jpg" may be the end of a program's name. */
export const TURNING = /[\u202a-\u202e\u2066-\u2069]/g

/** A name that every device can store, made of one that a member gave. */
export function toFileName(given: string) {
  const name = given.replace(TURNING, '')
  const extension = cutToBytes(sanitizeFileName(getExtension(name)), LONGEST)
  const ending = extension && `.${extension}`
  const room = MOST_BYTES - NUMBER_BYTES - new TextEncoder().encode(ending).length
  return (cutToBytes(sanitizeFileName(getBaseName(name)), room) || 'file') + ending
}

/** The path's usable segments; steps upwards are dropped. */
export const sanitizeFilePath = <Path extends string | null | undefined>(path: Path) =>
  path
    ? path
        .split('/')
        .map((name) => cutToBytes(sanitizeFileName(name), MOST_BYTES))
        .filter(Boolean)
        .join('/')
    : path

/** The same for the legacy layer, which finds it by name. */
export class FileUtilities {
  getExtension = getExtension
}
