import { lastValueFrom, Observable, takeUntil, takeWhile, timer } from 'rxjs'
import type { DeviceCache, PersistentCacheFactory } from '~/core-utilities/persistent-cache'
import { type FirebaseConnectionService, keepRecord } from '~/domain/realtime'
import { keepSubscribed } from '~/domain/realtime/keep-subscribed'
import { CachedDataSnapshot } from '~/domain/realtime/live-object/cached-snapshot'
import type { DatabaseReference, Snapshot } from '~/platform/realtime-database'

const CACHE_ID = 'permissions'
const CAPACITY = 5000

/** How long one answer waits for the server while the device has another, and while it has none. */
const PATIENCE = 300
const LONGEST_WAIT = 5000

/** For about two seconds: after a start without a network, the sign-in may come after the question. */
const IGNORED_REFUSALS = 7

/** What the server said last time. */
export class DeviceCopy extends CachedDataSnapshot {}

/** Places in the database whose values the device keeps, so that they are known without a network. */
export class HeldValues {
  private readonly cache: DeviceCache

  constructor(
    caches: PersistentCacheFactory,
    private readonly connection: Pick<FirebaseConnectionService, 'online'>,
  ) {
    this.cache = caches.get(CACHE_ID) ?? caches(CACHE_ID, { capacity: CAPACITY })
  }

  /** The device's copy at once, if there is one, then what the server has. What it refuses is empty. */
  observe(reference: DatabaseReference) {
    const path = reference.toString()
    return new Observable<Snapshot>((subscriber) => {
      const held = this.cache.get(path)
      if (held !== undefined) subscriber.next(new DeviceCopy(reference.key(), held, reference))
      let refusals = held === undefined ? IGNORED_REFUSALS : 0
      return keepSubscribed(({ succeed, refuse }) =>
        reference.on(
          'value',
          (snapshot) => {
            succeed()
            refusals = 0
            keepRecord(this.cache, path, snapshot.val())
            subscriber.next(snapshot)
          },
          () => {
            refusals += 1
            if (refusals > IGNORED_REFUSALS)
              subscriber.next(new CachedDataSnapshot(reference.key(), null, reference))
            refuse()
          },
        ),
      )
    })
  }

  /** What the server has or, when it takes its time, the device's copy; null when there is neither. */
  read(reference: DatabaseReference): Promise<Snapshot | null> {
    const hasCopy = this.cache.get(reference.toString()) !== undefined
    const patience = hasCopy || !this.connection.online ? PATIENCE : LONGEST_WAIT
    return lastValueFrom(
      this.observe(reference).pipe(
        takeWhile((snapshot) => snapshot instanceof DeviceCopy, true),
        takeUntil(timer(patience)),
      ),
      { defaultValue: null },
    )
  }
}
