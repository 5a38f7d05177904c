/** Begins as if the app had just been opened: the address on show may be that of a former member. */
export function loadFreshPage() {
  history.replaceState(null, '', location.pathname)
  location.reload()
}
