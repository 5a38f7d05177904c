import { Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { selectedAsset } from '~/app/model/actions'
import { AssetHomeController } from './asset-home-controller'

it('shows the tags of another asset only when nothing is lost by it', () => {
  const state$ = new Subject()
  const dispatch = vi.fn()
  const tags = { bindTags: vi.fn(), destroy: vi.fn(), mayLeave: vi.fn(() => true) }
  const scope = {
    $subscribeOnScope: (source$: Subject<unknown>, take: (value: unknown) => void) =>
      source$.subscribe(take),
    $applyAsync: (change: () => void) => change(),
  }
  const services: Record<string, unknown> = {
    $scope: scope,
    $ngRedux: { state$, dispatch },
    $permissions: { bindOrg: vi.fn() },
    DataTagMixin: () => tags,
  }
  Reflect.construct(
    AssetHomeController,
    AssetHomeController.$inject.map((name) => services[name]),
  )
  const choose = ($id: string | null) => state$.next({ model: { asset: $id && { $id } } })

  choose('mast')
  tags.mayLeave.mockReturnValueOnce(false)
  choose('roof')
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(selectedAsset('mast'))
  choose('mast')
  expect(tags.bindTags.mock.calls).toEqual([[{ $id: 'mast' }]])
  choose('roof')
  expect(tags.bindTags).toHaveBeenLastCalledWith({ $id: 'roof' })
  choose(null)
  expect(tags.destroy).toHaveBeenCalledOnce()
})
