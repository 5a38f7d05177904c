/*
 * Draws small components through `fuseLifeCycle` with a real React root, and records what the life
 * cycle streams emit. Rendering, new properties and unmounting each go through `act`, so that the
 * effects behind those streams have run before anything is checked.
 */
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { map, type Observable } from 'rxjs'
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { buildTestStore } from '~/state/epics/test-store'
import { contextTypes, fuseLifeCycle, type LifeCycleStreams, StoreProvider } from './fuse'

const Name = ({ name }: { name: string }) => name
const store = buildTestStore((state = 0) => state, []) as never

const draw = async (element: React.ReactNode) => {
  const root = createRoot(document.createElement('div'))
  await act(() => root.render(element))
  return root
}

describe('fuseLifeCycle', () => {
  // React expects this flag wherever `act` is used, and warns without it.
  beforeAll(() => Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true }))

  it('tells each instance when it came and went, with the properties of that moment', async () => {
    const told: unknown[] = []
    const follow = (name: string, stream$: Observable<unknown>) =>
      stream$.subscribe({
        next: (props) => told.push([name, props]),
        // Completion is noted as plain text among the pairs, so one list shows the order of values
        // and endings.
        complete: () => told.push(`${name} ended`),
      })
    const describeProps = vi.fn(
      (_state$, _dispatch, streams: LifeCycleStreams<{ name: string }>) => {
        follow('mounted', streams.componentDidMount$)
        follow('leaving', streams.componentWillUnmount$)
        return (props$: Observable<{ name: string }>) => props$.pipe(map((props) => props))
      },
    )
    const Fused = fuseLifeCycle(describeProps)(Name)
    const root = await draw(
      <StoreProvider store={store}>
        <Fused name="Ann" />
      </StoreProvider>,
    )
    // The same component at the same place in the same root keeps its instance, so only its
    // properties change and 'mounted' is not told again.
    await act(() =>
      root.render(
        <StoreProvider store={store}>
          <Fused name="Bea" />
        </StoreProvider>,
      ),
    )
    expect(told).toEqual([['mounted', { name: 'Ann' }]])
    await act(() => root.unmount())
    // Leaving carries 'Bea', the properties of the last render. Both streams complete only after
    // that value has gone out.
    expect(told.slice(1)).toEqual([['leaving', { name: 'Bea' }], 'mounted ended', 'leaving ended'])
    expect(describeProps).toHaveBeenCalledOnce()
  })

  it('fails without a store, and with one that is no stream', async () => {
    // React also logs an error thrown while rendering; this keeps the expected one out of the test
    // output.
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const Fused = fuseLifeCycle(() => (props$: Observable<{ name: string }>) => props$)(Name)
    await expect(draw(<Fused name="Ann" />)).rejects.toThrow('store is missing')
    // RxJS `from` throws on a plain empty object, which the check turns into a returned error.
    expect(contextTypes.store({ store: {} })?.message).toBe(
      'fuse() error: context.store must implement observable',
    )
  })
})
