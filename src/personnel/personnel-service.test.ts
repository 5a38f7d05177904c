import angular from 'angular'
import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { buildPersonnelService } from './personnel-service'

const $get = vi.fn()
const getDomain = vi.fn((_collection: string) => ({ $get }))
const connected$ = new Subject<{ val(): boolean }>()
const connection = { online: true }

const { getNameAsync, getPersonAsync } = buildPersonnelService(angular.injector(['ng']).get('$q'), {
  $domain: { getDomain },
  database: { firebaseRef: () => ({ observe: () => connected$ }) },
  connection,
} as never)

beforeEach(() => {
  vi.clearAllMocks()
  connection.online = true
})

it('finds a name without a network as soon as there is one', async () => {
  connection.online = false
  $get.mockRejectedValueOnce('offline').mockResolvedValue({ toString: () => 'Bob' })
  const name = getNameAsync('b')
  await vi.waitFor(() => expect(connected$.observed).toBe(true))
  connected$.next({ val: () => false })
  connected$.next({ val: () => true })
  expect(await name).toBe('Bob')
  expect($get.mock.lastCall).toEqual(['b', true])
})

it('gives no name where there is no such record, and asks for nobody without an id', async () => {
  $get.mockResolvedValue(null)
  expect(await getNameAsync('gone', 'teams')).toBe('')
  expect(await getPersonAsync()).toBeNull()
  expect(getDomain.mock.calls).toEqual([['teams']])
})

it('waits for the user whom a nameless profile stands for', async () => {
  let name = ''
  const $loaded = async () => {
    name = 'Ann Lee'
  }
  $get.mockResolvedValue({ toString: () => name, $loaded })
  expect(await getNameAsync('profile')).toBe('Ann Lee')
})
