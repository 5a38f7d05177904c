/*
 * Reads the ids stored under a key and turns them into links that name the collection too. A found
 * model stays in a map for the life of the service and is handed out from there; the other
 * outcomes are not kept, so asking again reads again.
 */
import { ASSET_COLLECTION } from '~/assets/names'
import { isRecord } from '~/core-utilities/is-record'
import type { DomainLink } from '~/domain/entities'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { injectable, type Services } from '~/platform/services'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'

/**
 * The keys are also the field names looked up in the stored ids; fields beyond these are ignored.
 */
const COLLECTIONS = {
  organization: ORGANIZATION_COLLECTION,
  project: PROJECT_COLLECTION,
  asset: ASSET_COLLECTION,
  assetProject: ASSET_PROJECT_COLLECTION,
}

type StoredModel = { [Name in keyof typeof COLLECTIONS]?: DomainLink }

declare module '~/platform/services' {
  interface Services {
    modelStateCache: ModelStateCache
  }
}

/** Models that the server has stored under a key, to be taken up again. */
export class ModelStateCache {
  private readonly states = new Map<string, StoredModel>()

  constructor(
    private readonly FirebaseUtil: Pick<Services['FirebaseUtil'], 'read'>,
    private readonly report: Services['$exceptionHandler'],
  ) {}

  /** Null when nothing is stored, and nothing at all when that cannot be told. */
  async getState(key: string): Promise<StoredModel | null | undefined> {
    const known = this.states.get(key)
    // Callers share this one object, so changing it changes what the next one gets.
    if (known) return known
    try {
      const ids = await this.FirebaseUtil.read(['_model-state-cache', key])
      if (!isRecord<Record<string, string>>(ids)) return null
      // An empty id is left out: `{ organization: 'o1', project: '' }` becomes a model with an
      // organization only.
      const state = Object.fromEntries(
        Object.entries(COLLECTIONS).flatMap(([name, collection]) =>
          ids[name] ? [[name, { id: ids[name], collection }]] : [],
        ),
      )
      this.states.set(key, state)
      return state
    } catch (error) {
      this.report(error, 'Failed to retrieve app state')
      return undefined
    }
  }
}

export const buildModelStateCache = injectable(
  ['FirebaseUtil', '$exceptionHandler'],
  (FirebaseUtil, $exceptionHandler) => new ModelStateCache(FirebaseUtil, $exceptionHandler),
)
