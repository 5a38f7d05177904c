/** A link that was cut off within an escaped sign cannot be read, and would keep the app from starting. */
export function dropBrokenAddress() {
  try {
    decodeURIComponent(location.hash.split('?')[0] as string)
  } catch {
    history.replaceState(null, '', '#')
  }
}
