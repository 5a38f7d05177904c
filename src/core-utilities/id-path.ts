const isId = (part: unknown) => typeof part === 'string' && !['', '.', '..'].includes(part)

/**
 * Names and ids as the path of an address. Ids come from links, routes and pushes, so each stays one
 * part of the path: what would lead elsewhere is refused.
 */
export const idPath = (...parts: (string | null | undefined)[]) =>
  parts
    .map((part) => {
      if (!isId(part)) throw new Error(`"${part}" is not an id in the path "${parts.join('/')}"`)
      return encodeURIComponent(part as string)
    })
    .join('/')
