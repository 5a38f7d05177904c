import type angular from 'angular'
import type { DomainInstance, DomainLink, DomainProvider } from '~/domain/entities'
import type { FirebaseQueueService } from '~/domain/queue'
import { sendCommand } from '~/domain/queue/send-command'

/** What the entity classes ask of sign-in; they find it by name, as it is built on them. */
interface SignIn {
  getCurrentUserSync(): DomainInstance | null
  getUserIdOnAuth(): angular.IPromise<string>
}

/** Every delete of an entity is a command for the server. */
const deleteEntity = (
  { id, collection }: DomainLink,
  signIn: SignIn,
  queue: FirebaseQueueService,
) =>
  signIn
    .getUserIdOnAuth()
    .then((userId) => sendCommand(queue, { method: 'delete', id, collection }, userId))

/** Tells the entity classes who the user is and how their records are deleted. */
export const configAngularDomain = ($domainProvider: DomainProvider) => {
  $domainProvider.setUserSyncClosure([
    'AuthService',
    (signIn: SignIn) => signIn.getCurrentUserSync(),
  ])
  $domainProvider.setUserIdClosure(['AuthService', (signIn: SignIn) => signIn.getUserIdOnAuth()])
  $domainProvider.setUserDomainName('UserDomain')
  $domainProvider.setDeleteHandler(['$link', 'AuthService', 'FirebaseQueueService', deleteEntity])
}
configAngularDomain.$inject = ['$domainProvider']
