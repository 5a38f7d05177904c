/*
 * Checks that the tags on the asset page keep step with the chosen asset and its record. The store
 * is a plain subject and the scope stub applies changes at once, so each state has taken full
 * effect before the next line looks.
 */
import { BehaviorSubject, type Observable } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { stateWith } from '~/app/model/test-state'
import { AssetHomeController } from './asset-home-controller'

it('shows the tags of the chosen asset as soon as its record is there, and until then none', () => {
  const state$ = new BehaviorSubject(stateWith({ asset: null }))
  const tags = { bindTags: vi.fn(), destroy: vi.fn() }
  const scope = {
    $subscribeOnScope: (source$: Observable<unknown>, take: (value: unknown) => void) =>
      source$.subscribe(take),
    $applyAsync: (change: () => void) => change(),
  }
  const services: Record<string, unknown> = {
    $scope: scope,
    $ngRedux: { state$, getState: () => state$.value },
    $permissions: { bindOrg: vi.fn() },
    DataTagMixin: () => tags,
  }
  // Arguments follow the controller's own $inject list; services that the test does not provide
  // arrive as undefined.
  Reflect.construct(
    AssetHomeController,
    AssetHomeController.$inject.map((name) => services[name]),
  )
  const asset = (id: string) => ({ $id: id, id })
  const have = (id: string | null) => state$.next(stateWith({ asset: id && asset(id) }))
  // A choice that is still pending: the new id is known, while the model holds the former record.
  const choose = (id: string, former: string) =>
    state$.next({
      model: { asset: asset(former) },
      choices: { pending: { asset: { id, by: { id } } } },
    })

  have('mast')
  expect(tags.bindTags).toHaveBeenCalledExactlyOnceWith(asset('mast'))
  // The step from no asset to the first one has already called destroy(), which should not count
  // below.
  tags.destroy.mockClear()
  choose('roof', 'mast')
  expect(tags.destroy).toHaveBeenCalledOnce()
  expect(tags.bindTags).toHaveBeenCalledOnce()
  have('roof')
  expect(tags.bindTags).toHaveBeenLastCalledWith(asset('roof'))
  have(null)
  // Once for choosing the roof and once for leaving it; the arrival of its record in between
  // releases nothing.
  expect(tags.destroy).toHaveBeenCalledTimes(2)
})
