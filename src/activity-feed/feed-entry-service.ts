/*
 * Prepares raw feed entries for display and navigates to the records behind them. `buildData` has
 * `ActivityFeedDomain` resolve an entry's parameters, calling back into `lookUp` for the names of
 * linked records, then translates the message with them. `FeedReader` calls it by way of
 * `useFeed`, and leaves out entries for which it gives null or fails.
 */
import { getStatusFace, getStatusLabel } from '~/core-components/marks/status-face'
import { PERSONNEL_COLLECTION, TEAM_COLLECTION } from '~/personnel/names'
import { type Services, withServices } from '~/platform/services'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import { getStatusIcon } from '~/tasks/status-icons'
import type { FeedEntry, FeedLink, FeedOwner, ShownEntry } from './feed-entry'

/**
 * This also decides which entries get a message: a collection missing here has no tag, and
 * `buildData` then translates nothing.
 */
const TAGS: Readonly<Record<string, string>> = {
  [TASK_COLLECTION]: 'task',
  [ASSET_TASK_COLLECTION]: 'task',
  [PROJECT_COLLECTION]: 'project',
  [ASSET_PROJECT_COLLECTION]: 'project',
  [FILE_REQUIREMENT_COLLECTION]: 'req',
  [FORM_REQUIREMENT_COLLECTION]: 'req',
  [ASSET_FILE_REQUIREMENT_COLLECTION]: 'req',
  [ASSET_FORM_REQUIREMENT_COLLECTION]: 'req',
  [PERSONNEL_COLLECTION]: 'person',
  [TEAM_COLLECTION]: 'team',
}

/** The texts of an item's own feed leave out its name. */
const OWN = '.self'

interface FeedContext extends FeedOwner {
  isOwnFeed: boolean
}

const SERVICES = [
  '$domain',
  '$toast',
  '$translate',
  'ActivityFeedDomain',
  'PersonnelService',
  'appNavigatorService',
] as const

/** Turns the entries of feeds into what is shown, and leads to what they speak of. */
export class FeedEntryService {
  constructor(private readonly services: Pick<Services, (typeof SERVICES)[number]>) {}

  /** Null for an entry that concerns no record; fails for one that cannot be read. */
  async buildData(
    entry: FeedEntry,
    { id, collection, isOwnFeed }: FeedContext,
  ): Promise<ShownEntry | null> {
    const { ActivityFeedDomain, $translate } = this.services
    if (!entry.feedable?.collection) return null
    // `lookUp` is handed over detached, so it has to stay an arrow property to keep its `this`.
    const values = await ActivityFeedDomain.processEntryData(entry, this.lookUp, { id, collection })
    const isStatus = entry.type.includes('status')
    // Both names are set even if the entry lacks them; a missing status becomes an empty string.
    if (isStatus)
      for (const name of ['c_status', 'p_status']) values[name] = this.nameStatus(values[name])
    values.changedBy ||= 'System'

    // In an own feed `x.done` becomes `x.done.self`, while a key that already contains `.self`
    // stays as it is.
    const key = isOwnFeed && !entry.msg.includes(OWN) ? entry.msg + OWN : entry.msg
    const tagName = TAGS[entry.feedable.collection]
    const message = tagName && $translate.text(key, values)
    // A translation equal to its key counts as missing. Without a tag the message is undefined, so
    // this does not fail.
    if (message === key) throw new Error(`There is no text "${key}"`)
    // The icon needs the raw status from `entry.data`, because `values.c_status` holds the
    // translated label by now.
    return {
      ...entry,
      icon: isStatus
        ? getStatusIcon(getStatusFace(String(entry.data?.c_status ?? '')), true)
        : entry.type,
      tagName,
      message,
    }
  }

  async goToTarget(entry?: FeedEntry) {
    const { ActivityFeedDomain, $toast, appNavigatorService } = this.services
    const target = entry && ActivityFeedDomain.getFeedTarget(entry)
    if (!target) return null
    try {
      // The `await` matters: without it a rejected navigation would slip past this `catch`, and no
      // message would appear.
      return await appNavigatorService.goToLink(target)
    } catch {
      $toast.showMessage('Could not find source!', undefined, $toast.TOAST_TYPES.error)
      return null
    }
  }

  private nameStatus(status: unknown) {
    return status ? this.services.$translate.text(getStatusLabel(String(status))) : ''
  }

  /** A record that cannot be read keeps the name that the entry has for it. */
  private lookUp = async ({ id, collection }: FeedLink) => {
    if (!id || !collection) return null
    const { $domain, PersonnelService } = this.services
    try {
      return collection === PERSONNEL_COLLECTION
        ? await PersonnelService.getNameAsync(id)
        : await $domain.getDomain(collection).$get(id)
    } catch {
      // On null, `readLink` uses the stored name and does not mark it stale, so a failed read
      // causes no refresh on the server.
      return null
    }
  }
}

export const buildFeedEntryService = withServices(
  SERVICES,
  (services) => new FeedEntryService(services),
)

declare module '~/platform/services' {
  interface Services {
    feedEntryService: FeedEntryService
  }
}
