import { makeActionCreator } from '~/state/action'

/** The action creators of one machine, from their names to the names of their types. */
export const buildCreators = <Actions extends object>(
  prefix: string,
  types: Record<keyof Actions, string>,
) =>
  Object.fromEntries(
    Object.entries<string>(types).map(([name, type]) => [name, makeActionCreator(prefix, type)]),
  ) as Actions
