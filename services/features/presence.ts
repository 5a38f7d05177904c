import { type Feature, keysIn, linkTo, listPath } from '../model'

/** Members are there while their devices report: in their own person and in every profile of theirs. */
export const presence: Feature = {
  routes: {
    'POST /users/presence': ({ store, uid }, { isActive }) => {
      const now = Date.now()
      const profiles = keysIn(store.read(listPath(linkTo('personnel', uid), 'aliases')))
      store.write(
        [uid, ...profiles].flatMap((person) => [
          [`personnel/${person}/lastSeen`, now] as const,
          ...(isActive === true ? [[`personnel/${person}/lastOnline`, now] as const] : []),
        ]),
      )
    },
  },
}
