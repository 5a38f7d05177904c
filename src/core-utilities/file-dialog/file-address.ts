import { toFileName } from '~/core-utilities/file-names'

/** What the page made itself, and files on servers: anything else could be a script. */
const LOCAL = /^(blob|data|file):/i
const REMOTE = /^https?:/i

const toAbsolute = (url: string) => new URL(url, document.baseURI).href

export const isLocalAddress = (url: string) => LOCAL.test(url)
export const isFileAddress = (url: string) => isLocalAddress(url) || REMOTE.test(toAbsolute(url))

/** Whether the page's own server has it: a link there leads the browser to save it, and not away. */
export const isOwnAddress = (url: string) => new URL(toAbsolute(url)).origin === location.origin

/** The name that a server gives a file wins over that of a link, so the server is asked for this one. */
export function askForName(url: string, name?: string | null) {
  const address = new URL(toAbsolute(url))
  if (name) address.searchParams.set('downloadas', toFileName(name))
  return address.href
}

/**
 * Shows a member's file beside the app, which it can't reach from there. Tells whether the browser let
 * it: with "noopener" nobody could.
 */
export function openFileWindow(url: string) {
  const opened = window.open(url, '_blank')
  if (opened) opened.opener = null
  return opened !== null
}

/** Whoever knows the rest of a signed address can read the file. */
export const withoutQuery = (url: string) => url.replace(/[?#].*$/, '').slice(0, 200)
