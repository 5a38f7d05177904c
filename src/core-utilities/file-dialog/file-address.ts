import { sanitizeFileName } from '~/core-utilities/device-services/sanitize-file-name'
import { getBaseName, getExtension } from '~/core-utilities/lists/file-utilities'

/** What the page made itself, and files on servers: anything else could be a script. */
const LOCAL = /^(blob|data|file):/i
const REMOTE = /^https?:/i

const toAbsolute = (url: string) => new URL(url, document.baseURI).href

export const isLocalAddress = (url: string) => LOCAL.test(url)
export const isFileAddress = (url: string) => isLocalAddress(url) || REMOTE.test(toAbsolute(url))

/** Whoever knows the rest of a signed address can read the file. */
export const withoutQuery = (url: string) => url.replace(/[?#].*$/, '').slice(0, 200)

/** A name that every device can store, made of one that a member gave. */
export function toFileName(name: string) {
  const extension = sanitizeFileName(getExtension(name))
  const base = sanitizeFileName(getBaseName(name)) || 'file'
  return extension ? `${base}.${extension}` : base
}
