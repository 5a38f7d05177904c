import { type ChosenName, getShownId } from '~/app/model/choices'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { storageProvider, tabStorage } from '~/core-utilities/storage'
import type { RootState } from '~/state/root-state'

/** Ids alone, which tell nothing to whoever uses the tab after a logout. */
type Place = { userId: string } & { [Name in ChosenName]: string | null }

const KEY = 'REDUX_place'

const store = storageProvider.createStore(tabStorage)

export function rememberTabPlace(state: RootState, userId: string) {
  const [organization, project, asset] = (['organization', 'project', 'asset'] as const).map(
    (name) => getShownId(state, name),
  )
  store.set(KEY, { userId, organization, project, asset })
}

/** A page that is loaded anew stays where it was, wherever its member works in other tabs. */
export function getTabPlace(name: ChosenName, withinId: string) {
  const place = store.get<Place>(KEY)
  const isTheirs = place?.userId === getSignedInUserId()
  const isWithin = name === 'organization' || place?.organization === withinId
  return isTheirs && isWithin ? place?.[name] : null
}
