/** The router throws at two slashes in front and at cut-off escaped signs, in the path or its anchor. */
function isReadable(address: string) {
  if (/^\s*[\\/]{2}/.test(address)) return false
  try {
    const { pathname, hash } = new URL(`/${address.replace(/^\//, '')}`, location.origin)
    decodeURIComponent(pathname + hash)
    return true
  } catch {
    return false
  }
}

/** An address that cannot be read would keep the app from starting. */
export function dropBrokenAddress() {
  if (!isReadable(location.hash.slice(1))) history.replaceState(null, '', '#')
}
