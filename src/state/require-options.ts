const CHECKS = {
  text: (value: unknown) => typeof value === 'string',
  function: (value: unknown) => typeof value === 'function',
  record: (value: unknown) => typeof value === 'object' && value !== null,
}

/** Fails at once, with the first option in the given order that is missing or of another kind. */
export function requireOptions<Options extends object>(
  owner: string,
  options: Options,
  kinds: { [Name in keyof Options]?: keyof typeof CHECKS },
) {
  for (const [name, kind] of Object.entries(kinds) as [keyof Options, keyof typeof CHECKS][])
    if (!CHECKS[kind](options[name])) throw new Error(`${owner} missing required ${String(name)}`)
}
