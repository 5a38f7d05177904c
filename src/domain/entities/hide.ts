/** Adds members that no walk over the object shows, as enumerating an instance gives its fields alone. */
export function hide(target: object, members: Record<string, unknown>) {
  for (const [name, value] of Object.entries(members))
    Object.defineProperty(target, name, { value, writable: true, configurable: true })
}
