import { BehaviorSubject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { UnsentRegistry } from './unsent-registry'
import type { UnsentWork } from './unsent-work'

const work = (kind: UnsentWork['kind'], userId: string | null): UnsentWork => ({
  kind,
  id: '1',
  userId,
  status: 'waiting',
})

it('shows members what is theirs, and has every feature send though another one fails', async () => {
  provideSignedInUserId(() => 'ann')
  const photos$ = new BehaviorSubject([work('photo', 'bo')])
  const forms$ = new BehaviorSubject([work('form', 'ann')])
  const fail = () => {
    throw new Error('No network')
  }
  const send = vi.fn()
  const registry = new UnsentRegistry([
    { work$: photos$, send: fail },
    { work$: forms$, send },
  ])
  expect(registry.getAll()).toEqual([work('form', 'ann')])
  photos$.next([work('photo', 'ann'), work('photo', 'bo')])
  expect(registry.getAll()).toEqual([work('photo', 'ann'), work('form', 'ann')])
  await registry.send()
  expect(send).toHaveBeenCalledOnce()
})
