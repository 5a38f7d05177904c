import type angular from 'angular'

type Handler = (...args: unknown[]) => unknown
type Props = Record<string, unknown>

const isHandler = (name: string, value: unknown): value is Handler =>
  typeof value === 'function' && /^on[A-Z]/.test(name)

/** Handlers that change nothing of what the page's template shows. */
export const withoutDigest = <Handlers extends object>(handlers: Handlers): Handlers => ({
  ...handlers,
  ...Object.fromEntries(Object.keys(handlers).map((name) => [`${name}_wrap`, false])),
})

/**
 * What a component reports may change what the legacy layer shows, which therefore looks again after
 * each handler. `onClick_wrap: false` beside an `onClick` spares it that.
 */
export function buildHandlerWrapper(scope: angular.IScope) {
  const wrapped = new WeakMap<Handler, Handler>()
  const wrap = (handler: Handler) => {
    const known = wrapped.get(handler)
    if (known) return known
    const wrapper: Handler = (...args) => {
      const result = handler(...args)
      scope.$applyAsync()
      return result
    }
    wrapped.set(handler, wrapper)
    return wrapper
  }
  return (props: Props): Props =>
    Object.fromEntries(
      Object.entries(props)
        .filter(([name]) => !name.endsWith('_wrap'))
        .map(([name, value]) => [
          name,
          isHandler(name, value) && props[`${name}_wrap`] !== false ? wrap(value) : value,
        ]),
    )
}
