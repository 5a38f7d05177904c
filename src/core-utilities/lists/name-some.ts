const MOST = 5

/** The names in one sentence, which hundreds of them would make unreadable: "A, B and 3 more". */
export function nameSome(names: readonly string[]) {
  const rest = names.length - MOST
  const shown = rest > 1 ? [...names.slice(0, MOST), `${rest} more`] : names
  return new Intl.ListFormat('en-GB').format(shown)
}
