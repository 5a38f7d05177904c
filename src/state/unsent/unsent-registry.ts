import { combineLatest, map, type Observable } from 'rxjs'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { UnsentSource, UnsentWork } from './unsent-work'

/** All that the signed-in member has entered on this device and that the server does not have yet. */
export class UnsentRegistry {
  /** Now, and after each change. */
  readonly work$: Observable<UnsentWork[]>

  constructor(private readonly sources: readonly UnsentSource[]) {
    this.work$ = combineLatest(sources.map(({ work$ }) => work$)).pipe(
      map((works) => works.flat().filter(({ userId }) => userId === getSignedInUserId())),
    )
  }

  getAll() {
    return currentOf(this.work$)
  }

  /** Settled when each feature has tried what can be sent now. */
  async send() {
    await Promise.allSettled(this.sources.map(async (source) => source.send?.()))
  }

  /** Only for a member who was asked. */
  async forget(userId: string) {
    await Promise.allSettled(this.sources.map(async (source) => source.forget?.(userId)))
  }
}

declare module '~/platform/services' {
  interface Services {
    unsentWork: UnsentRegistry
  }
}
