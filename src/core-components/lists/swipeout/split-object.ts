/** Divides a record into the fields of the given names and all the others. */
export function splitObject<Source extends object, Name extends keyof Source>(
  source: Source,
  names: readonly Name[],
) {
  const isNamed = ([name]: [string, unknown]) => names.includes(name as Name)
  const entries = Object.entries(source)
  return [
    Object.fromEntries(entries.filter(isNamed)) as Pick<Source, Name>,
    Object.fromEntries(entries.filter((entry) => !isNamed(entry))) as Omit<Source, Name>,
  ] as const
}
