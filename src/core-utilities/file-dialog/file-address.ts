/** What the page made itself, and files on servers: anything else could be a script. */
const LOCAL = /^(blob|data|file):/i
const REMOTE = /^https?:/i

const toAbsolute = (url: string) => new URL(url, document.baseURI).href

export const isLocalAddress = (url: string) => LOCAL.test(url)
export const isFileAddress = (url: string) => isLocalAddress(url) || REMOTE.test(toAbsolute(url))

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
