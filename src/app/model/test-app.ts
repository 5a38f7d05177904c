/*
 * Starts a whole app for tests: a server with sample data, a member signed in to it by password,
 * and an Angular injector with the entity classes and the app model. `signIn` fetches the tokens,
 * then `startSampleApp` passes the database one to the client and waits for the
 * `DomainBootstrapper`. Who is signed in is kept outside the injector, so it has to be set before
 * the client starts, and a second start in the same test file replaces it.
 */
import angular from 'angular'
import { configAngularDomain } from '~/app/start-up/configure-domain'
import { assetRecordsModule } from '~/assets/domain'
import { accountRecordsModule } from '~/auth/domain'
import { commentRecordsModule } from '~/comments/domain'
import { provideApiToken } from '~/core-utilities/rest-access'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { dataTagRecordsModule } from '~/data-tags/domain'
import { domainModule } from '~/domain/entities'
import { domainMixinsModule } from '~/domain/entities/mixins'
import { startTestClient } from '~/domain/realtime/test-client'
import { restModule } from '~/domain/rest'
import { fileRecordsModule } from '~/files/domain'
import { formRecordsModule } from '~/forms/domain'
import { formsSlice } from '~/forms/store'
import { milestoneRecordsModule } from '~/milestones/domain'
import { organizationRecordsModule } from '~/organizations/domain'
import { peopleRecordsModule } from '~/personnel/domain'
import { pinRecordsModule } from '~/priorities/domain'
import { projectRecordsModule } from '~/projects/domain'
import { requirementRecordsModule } from '~/requirements/domain'
import { TRACK_LOCATION_NAME } from '~/settings/tracking/actions'
import { trackLocation } from '~/settings/tracking/track-location'
import { SERVER_STATUS_STATE, type SettingsState, serverStatus } from '~/state/server/server-status'
import { combineSlices } from '~/state/slices'
import { type StoreProvider, storeModule } from '~/state/store/store-service'
import { taskRecordsModule } from '~/tasks/domain'
import type { Role } from '../../../services/model'
import { SAMPLE_PASSWORD, SAMPLE_SIGN_INS } from '../../../services/sample-data'
import { startTestServer, type TestServer } from '../../../services/test-server'
import { choices } from './choices'
import { model } from './reducers'

/**
 * The Angular module below is defined once, before anyone has signed in; its functions read this
 * when called.
 */
let signedInUser = ''

const configureStore = (provider: StoreProvider) =>
  provider.createStoreWith({
    choices: 'choicesReducer',
    model: 'modelReducer',
    // The strings name reducers registered on the module below; this one is given directly and
    // reports the member of the moment whatever the action.
    auth: () => ({ data: { isAuthenticated: true, userId: signedInUser } }),
    settings: 'settingsReducer',
    forms: 'formsReducer',
  })
configureStore.$inject = ['$ngReduxProvider']

/** The entity classes and the app model, with a sign-in that only knows who it is. */
const sample = angular
  .module('test.sample', [
    domainModule,
    domainMixinsModule,
    restModule,
    storeModule,
    accountRecordsModule,
    organizationRecordsModule,
    peopleRecordsModule,
    projectRecordsModule,
    milestoneRecordsModule,
    taskRecordsModule,
    assetRecordsModule,
    fileRecordsModule,
    formRecordsModule,
    dataTagRecordsModule,
    requirementRecordsModule,
    pinRecordsModule,
    commentRecordsModule,
  ])
  .config(configAngularDomain)
  .config(configureStore)
  .value('choicesReducer', choices)
  .value('modelReducer', model)
  .value('formsReducer', formsSlice.reducers.forms)
  .value(
    'settingsReducer',
    combineSlices<SettingsState>({
      [SERVER_STATUS_STATE]: serverStatus,
      [TRACK_LOCATION_NAME]: trackLocation,
    }),
  )
  .value('AuthService', {
    // The id is known but there is no user object, so code that needs more than the id finds null.
    getCurrentUserSync: () => null,
    getUserId: () => signedInUser,
    getUserIdOnAuth: async () => signedInUser,
  }).name

async function signIn(server: TestServer, role: Role) {
  // A role that the samples lack leaves `username` undefined, and `JSON.stringify` then drops it
  // from the request.
  const username = SAMPLE_SIGN_INS.find((member) => member.role === role)?.email
  const response = await fetch(`${server.url}/api/auth/token`, {
    method: 'POST',
    body: JSON.stringify({ grantType: 'password', username, password: SAMPLE_PASSWORD }),
  })
  const { profile, idToken, firebaseToken } = await response.json()
  // REST calls take their token from here; the Firebase one goes back to the caller for the
  // database.
  provideApiToken(() => idToken)
  return { userId: profile.id as string, firebaseToken }
}

/**
 * For tests: the sample company on a server of its own, and a member signed in to the database. The
 * modules join those of the entity classes.
 */
export async function startSampleApp(role: Role = 'owner', ...modules: string[]) {
  const server = await startTestServer({ hasSampleData: true })
  const { userId, firebaseToken } = await signIn(server, role)
  signedInUser = userId
  // Two ways lead to the id: the store and `AuthService` read the variable, other code asks
  // through `provideSignedInUserId`.
  provideSignedInUserId(() => userId)
  const client = await startTestClient(server, firebaseToken, [sample, ...modules])
  await client.get('DomainBootstrapper').loaded()

  const stop = async () => {
    // What is still on its way to a screen would find no page any more.
    client.get('$rootScope').$destroy()
    // The client goes first, since it was started against this server.
    await client.close()
    await server.stop()
  }
  return { ...client, server, userId, idOf: server.idOf, stop }
}

/**
 * Follows what `startSampleApp` returns, test client included.
 */
export type SampleApp = Awaited<ReturnType<typeof startSampleApp>>
