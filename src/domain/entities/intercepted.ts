type Moment = 'before' | 'after'

/** Lets others hang work on a function: it runs with the same receiver and arguments at each call. */
export function intercepted<Owner, Args extends unknown[], Result>(
  run: (this: Owner, ...args: Args) => Result,
) {
  type Interceptor = (this: Owner, ...args: Args) => unknown
  const interceptors: Record<Moment, Interceptor[]> = { before: [], after: [] }

  function call(this: Owner, ...args: Args): Result {
    for (const interceptor of interceptors.before) interceptor.apply(this, args)
    const result = run.apply(this, args)
    for (const interceptor of interceptors.after) interceptor.apply(this, args)
    return result
  }

  return Object.assign(call, {
    addInterceptor(when: Moment, interceptor: Interceptor) {
      if (typeof interceptor !== 'function') throw new Error('interceptor must be a function!')
      interceptors[when].push(interceptor)
    },
  })
}
