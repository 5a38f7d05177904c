/** Begins as if the app had just been opened: the address on show may be that of a former member. */
export function loadFreshPage() {
  history.replaceState(null, '', location.pathname)
  location.reload()
}

/** Opens an address of the app with the server's latest files. False while the server has none to give. */
export async function reloadAt(address: string) {
  const isServed = await fetch(location.pathname, { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )
  if (!isServed) return false
  history.replaceState(null, '', address)
  location.reload()
  return true
}
