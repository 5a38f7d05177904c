/** The values of a pattern's names, such as ":id", when a path begins as the pattern says. */
export function matchStart(pattern: string[], path: string[]): Record<string, string> | null {
  if (path.length < pattern.length) return null
  const named: Record<string, string> = {}
  for (const [place, expected] of pattern.entries()) {
    const given = path[place] as string
    if (expected.startsWith(':')) named[expected.slice(1)] = given
    else if (expected !== given) return null
  }
  return named
}
