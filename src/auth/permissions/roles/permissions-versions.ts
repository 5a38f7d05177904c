import type angular from 'angular'
import { ROOT_API_COLLECTION, ROOT_API_SPEC } from '~/core-utilities/constants'
import { OFFLINE } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import type { DomainInstance } from '~/domain/entities'
import { injectable, type Services } from '~/platform/services'

const NO_INSTANCE = 'target must be a valid permissions-enabled domain instance!'
const NO_TEXTS = 'target and id must be strings!'

type Versions = Record<string, unknown>

/** An instance, or a collection and an id. */
type Target = [target: DomainInstance] | [collection: string, id: string]

interface Address {
  collection: string
  id: string
}

function readTarget(target: Target): Address {
  if (target.length === 1) {
    const [instance] = target
    if (!instance?.$class) throw NO_INSTANCE
    return { collection: getCollection(instance) as string, id: getId(instance) as string }
  }
  const [collection, id] = target
  if (typeof collection !== 'string' || typeof id !== 'string') throw NO_TEXTS
  return { collection, id }
}

/**
 * Who may reach a record in the database stands in access lists that the server keeps for each
 * member. Their form has a version: the server is asked to write a list of an older one again.
 */
export class PermissionsVersionsService {
  constructor(
    private readonly auth: Pick<Services['AuthService'], 'getUserId'>,
    private readonly database: Pick<Services['FirebaseUtil'], 'read'>,
    private readonly queue: Pick<Services['FirebaseQueueService'], 'addTask'>,
    private readonly connection: Pick<Services['FirebaseConnectionService'], 'online'>,
    private readonly $q: angular.IQService,
  ) {}

  /** The version of one collection, or of all; null when there are none. */
  getCurrentVersions(collection?: string) {
    return this.database
      .read<Versions>('_permissions-cache-versions')
      .then((versions): unknown => (versions && collection ? versions[collection] : versions))
  }

  getAclVersion(...target: Target) {
    return this.withAddress(target, ({ collection, id }) => {
      const userId = this.auth.getUserId() ?? ''
      return this.database.read([`${collection}-meta`, id, 'acl', userId, '_version'])
    })
  }

  versionMatches(...target: Target) {
    return this.withAddress(target, ({ collection, id }) =>
      this.$q
        .all([this.getCurrentVersions(collection), this.getAclVersion(collection, id)])
        .then(([current, own]) => current === own),
    )
  }

  requestUpdate(...target: Target) {
    return this.withAddress(target, ({ collection, id }) => {
      if (!this.connection.online) throw OFFLINE
      const command = { method: `${collection}/acl/update`, id }
      const userId = this.auth.getUserId()
      return this.queue.addTask(command, userId, ROOT_API_COLLECTION, ROOT_API_SPEC)
    })
  }

  /** Brings the member's access list of a record up to date. */
  loadedPrivateData(...target: Target) {
    return this.versionMatches(...target).then((matches) =>
      matches ? undefined : this.requestUpdate(...target),
    )
  }

  private withAddress<Result>(
    target: Target,
    work: (address: Address) => angular.IPromise<Result>,
  ): angular.IPromise<Result> {
    return this.$q.resolve().then(() => work(readTarget(target)))
  }
}

export const buildPermissionsVersions = injectable(
  ['AuthService', 'FirebaseUtil', 'FirebaseQueueService', 'FirebaseConnectionService', '$q'],
  (...services) => new PermissionsVersionsService(...services),
)

declare module '~/platform/services' {
  interface Services {
    $permissionsVersions: PermissionsVersionsService
  }
}
