/*
 * Ties a `FeedReader` to the life of a component and turns its content into a mode and entries to
 * show. The effect opens the reader, joins its content with the connection's lost flag and keeps
 * the result in one state. A change of owner, type, `init` or `attempt` tears that down and starts
 * over. `loadMore` reaches the current reader through a ref.
 */
import { useEffect, useRef, useState } from 'react'
import { combineLatest } from 'rxjs'
import { type FeedContent, FeedReader } from '~/activity-feed/feed-reader'
import { keepFeed } from '~/activity-feed/kept-feeds'
import { buildLogger } from '~/activity-feed/logger'
import { ViewMode } from '~/core-components/enums'
import { awaitAnswer } from '~/core-utilities/api-answers'
import type { Services } from '~/platform/services'

const logger = buildLogger('components')

const NOTHING: FeedContent = { entries: [], isAwaited: true }

/**
 * Entries win over a lost connection: three kept ones with `isAwaited` true still give SUCCESS.
 * With none, a lost connection gives ENONET and a live one LOADING. An empty answer from the
 * database is SUCCESS too.
 */
function getMode({ entries, isAwaited }: FeedContent, isLost: boolean) {
  if (!isAwaited || entries.length) return ViewMode.SUCCESS
  return isLost ? ViewMode.ENONET : ViewMode.LOADING
}

interface FeedChoice {
  id?: string | null
  collection?: string | null
  /** The owner's list that holds the entries. */
  type: string
  isOwnFeed: boolean
  /** Nothing is read before. */
  init: boolean
}

type Needs = Partial<
  Pick<Services, 'FirebaseConnectionService' | 'FirebaseUtil' | 'feedEntryService'>
>

/** Follows a feed, and begins anew with each other one. */
export function useFeed({ id, collection, type, isOwnFeed, init }: FeedChoice, needs: Needs) {
  const [state, setState] = useState({ mode: ViewMode.LOADING as ViewMode, ...NOTHING })
  const reader = useRef<FeedReader>(null)
  const [attempt, setAttempt] = useState(0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts of a feed stay in their form
  useEffect(() => {
    const { FirebaseConnectionService: connection, FirebaseUtil, feedEntryService } = needs
    if (!init || !connection || !FirebaseUtil || !feedEntryService) return
    // With half an owner the reader gets no feed and answers at once with an empty page, so the
    // view ends at "no data" instead of loading on.
    const owner = id && collection ? { id, collection } : null
    const opened = new FeedReader(
      owner && FirebaseUtil.firebaseRef(`${owner.collection}-meta`, owner.id, 'links', type),
      async (entry) => owner && feedEntryService.buildData(entry, { ...owner, isOwnFeed }),
      owner && keepFeed(owner, type),
    )
    reader.current = opened
    const stopDoubting = awaitAnswer()
    // The first entries still come by themselves, once the database can be reached.
    const following = combineLatest([opened.content$, connection.lost$]).subscribe({
      next: ([content, isLost]) => {
        if (!content.isAwaited) stopDoubting()
        setState({ mode: getMode(content, isLost), ...content })
      },
      error: (err) => {
        logger.warn({ err }, 'The feed cannot be read')
        setState({ mode: ViewMode.getErrorMode(), ...NOTHING })
      },
    })
    // Without unsubscribing, a late page of the former feed could overwrite the state of the next
    // one.
    return () => {
      stopDoubting()
      following.unsubscribe()
    }
  }, [id, collection, type, init, attempt])

  return {
    mode: state.mode,
    entries: state.entries,
    retry() {
      needs.FirebaseUtil?.reconnect()
      // The number itself means nothing; its change makes the effect run again with a new reader.
      setAttempt(attempt + 1)
    },
    loadMore() {
      const loading = reader.current?.loadMore() ?? null
      // Set only when a page is really on its way, since it is the next content that replaces this
      // mode.
      if (loading) setState((shown) => ({ ...shown, mode: ViewMode.LOADING_MORE }))
      return loading
    },
  }
}
