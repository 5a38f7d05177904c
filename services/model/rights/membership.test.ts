// @vitest-environment node
import { expect, test } from 'vitest'
import { Store } from '../../data/store'
import { inOrg, linkTo, listPath } from '../links'
import { roleIn } from './membership'

test('a role that a refused change gave is gone with it', () => {
  const store = new Store()
  const role = () => roleIn(store, inOrg('o1'), 'u1')
  const refuse = () =>
    store.transaction(() => {
      const membership = { isActive: true, role: linkTo('_roles', 'owner') }
      store.write([[`${listPath(inOrg('o1'), 'members')}/u1`, membership]])
      // This reading puts `owner` into the answers that `roleIn` keeps for the store's version;
      // without it the last line would pass even if the refusal left that version as it stood
      // here.
      expect(role()).toBe('owner')
      throw new Error('Refused')
    })
  expect(refuse).toThrow('Refused')
  expect(role()).toBeNull()
})
