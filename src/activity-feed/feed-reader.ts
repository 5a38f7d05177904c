import {
  asyncScheduler,
  concat,
  concatMap,
  defer,
  finalize,
  from,
  map,
  merge,
  type Observable,
  observeOn,
  of,
  Subject,
  scan,
  switchMap,
  tap,
} from 'rxjs'
import type { DatabaseReference, Snapshot } from '~/platform/realtime-database'
import type { FeedEntry, ShownEntry } from './feed-entry'
import type { KeptFeed } from './kept-feeds'
import { buildLogger } from './logger'

export const PAGE_SIZE = 15

const logger = buildLogger('entries')

type BuildEntry = (entry: FeedEntry) => Promise<ShownEntry | null>

type Page = readonly ShownEntry[]

export interface FeedContent {
  /** Newest first. */
  entries: Page
  /** Nothing has come from the database yet: these are the device's own. */
  isAwaited: boolean
}

interface Reading {
  page: Page
  /** It is what the device remembers, until the database answers. */
  isKept?: boolean
}

/** An entry that is held already stays as it is. */
function addPage(content: FeedContent, { page, isKept = false }: Reading): FeedContent {
  if (isKept && !content.isAwaited) return content
  const entries = content.isAwaited ? [] : content.entries
  const known = new Set(entries.map(({ id }) => id))
  const all = [...entries, ...page.filter(({ id }) => !known.has(id))]
  return { entries: all.sort((one, other) => other.date - one.date), isAwaited: isKept }
}

/** One feed: its newest entries as they come, and older ones page by page. */
export class FeedReader {
  /** The oldest entry of the last page. */
  private cursor?: string
  private hasMore = true
  private readonly requests$ = new Subject<() => void>()

  constructor(
    /** Nothing for a feed whose owner is not known. */
    private readonly feed: DatabaseReference | null,
    private readonly buildEntry: BuildEntry,
    private readonly kept?: KeptFeed | null,
  ) {}

  /** Fails when a page cannot be read. */
  readonly content$: Observable<FeedContent> = defer(() =>
    merge(
      this.readKept(),
      merge(
        this.readNewest(),
        this.requests$.pipe(
          // One after another: each begins where the one before it ended.
          concatMap((settle) => from(this.readOlder()).pipe(finalize(settle))),
        ),
      ).pipe(
        tap((page) => this.moveTo(page)),
        map((page) => ({ page })),
      ),
    ),
  ).pipe(scan(addPage, { entries: [], isAwaited: true }), observeOn(asyncScheduler))

  /** Settles when the page has been read; null when there is none to read. */
  loadMore() {
    if (!this.cursor || !this.hasMore) return null
    return new Promise<void>((resolve) => this.requests$.next(resolve))
  }

  private moveTo(page: Page) {
    if (page.length > 0 && page.length < PAGE_SIZE) this.hasMore = false
    this.cursor = page[0]?.id
  }

  private readKept(): Observable<Reading> {
    const kept$ = from(this.kept?.read() ?? [])
    return concat(of([]), kept$).pipe(map((page) => ({ page: page ?? [], isKept: true })))
  }

  private readNewest(): Observable<Page> {
    if (!this.feed) return of([])
    return this.feed
      .range({ limitToLast: PAGE_SIZE })
      .observe('value')
      .pipe(
        switchMap((snapshot) => this.build(snapshot)),
        tap((page) => this.kept?.write(page)),
      )
  }

  /** Begins with the entry at the cursor, which is held already. */
  private async readOlder() {
    if (!this.feed || !this.cursor) return []
    const range = { endAt: this.cursor, limitToLast: PAGE_SIZE }
    return this.build(await this.feed.range(range).once('value'))
  }

  /** In the order of their keys; one that cannot be shown is left out. */
  private async build(snapshot: Snapshot) {
    const entries: FeedEntry[] = []
    snapshot.forEach((child) => {
      entries.push({ ...(child.val() as FeedEntry), id: child.key() ?? '' })
    })
    const built = await Promise.all(
      entries.map((entry) =>
        this.buildEntry(entry).catch((err) => {
          logger.warn({ err }, `The entry ${entry.id} cannot be shown`)
          return null
        }),
      ),
    )
    return built.filter((entry) => entry !== null)
  }
}
