/*
 * Saves players and clubs against a test server and checks what is stored, what the instance holds
 * afterwards and what the lists of their owners contain. One server and one app serve all tests,
 * so each test creates records of its own and reads them back by id. Faults are brought about in
 * two ways: the server refuses a path, or a spy on the database's `update` acts while a write is
 * on its way.
 */
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest'
import { cancelSaves } from '~/core-utilities/cancelled-saves'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { runningEdits$ } from '~/core-utilities/running-edits'
import { revertOnLeave } from './revert-on-leave'
import { type ClubApp, type ClubServer, startClubApp, startClubServer } from './test-club'

let server: ClubServer
let app: ClubApp

beforeAll(async () => {
  server = await startClubServer()
  app = await startClubApp(server)
  return () => server.stop()
})
// Some tests leave their refusal or spy in place, and the server and app live on into the next
// test.
afterEach(() => {
  server.clearFaults()
  vi.restoreAllMocks()
})

const createPlayer = (data: object = {}) =>
  app.get('PlayerDomain').$factory.create({ name: 'Ada', ...data })
const savedPlayer = async (data: object = {}) => {
  const player = createPlayer(data)
  await player.$save()
  return player
}
const savedClub = async (name = 'Roofers') => {
  const club = app.get('ClubDomain').$factory.create({ name })
  await club.$save()
  return club
}
/** Runs when the next write has just been sent. */
const onWrite = (work: () => void) => {
  // Taken before the spy replaces it, so that the write is really sent. The work runs once
  // `update` has returned its promise but before the save can learn the outcome, and later writes
  // go through unchanged.
  const database = app.get('FirebaseUtil')
  const update = database.update.bind(database)
  vi.spyOn(database, 'update').mockImplementationOnce((...args) => {
    const written = update(...args)
    work()
    return written
  })
}
const stored = ({ $id }: { $id: string }) => server.read(`players/${$id}`)
/**
 * The server gives null for a list without entries, hence the empty object.
 */
const playersOf = ({ $id }: { $id: string }, list = 'players') =>
  Object.keys(server.read(`clubs-meta/${$id}/links/${list}`) ?? {})

describe('saving a record', () => {
  it('writes a new one with its defaults and the time of the server', async () => {
    const player = await savedPlayer()
    // `toEqual` also rules out further fields: an age that was never set is not stored.
    expect(stored(player)).toEqual({
      name: 'Ada',
      isShy: false,
      dateCreated: expect.any(Number),
      lastUpdated: expect.any(Number),
    })
    expect([player.$isDirty(), player.$isPersisted(), player.$isBound()]).toEqual([
      false,
      true,
      true,
    ])
    expect(player.dateCreated).toBeInstanceOf(Date)
  })

  it('writes only what has changed', async () => {
    const player = await savedPlayer({ age: 30 })
    // A save that sent the whole record could put the name 'Ada' back; this one sends the age and
    // leaves the name alone.
    server.write({ [`players/${player.$id}/name`]: 'Renamed elsewhere' })
    player.age = 31
    await player.$save()
    expect(stored(player)).toMatchObject({ name: 'Renamed elsewhere', age: 31 })
  })

  it('is known to be on its way until the database has decided', async () => {
    const player = await savedPlayer()
    server.refuse(`players/${player.$id}`)
    const seen: unknown[] = []
    const subscription = runningEdits$.subscribe((edits) => seen.push(edits.map(({ id }) => id)))
    player.name = 'Refused'
    await expect(player.$save()).rejects.toThrow(/permission/i)
    // The first entry is the state on subscribing. The id then appears with the write and goes
    // again although the write failed, since `followEdit` is given the promise of the write.
    expect(seen).toEqual([[], [player.$id], []])
    subscription.unsubscribe()
  })

  it('keeps what is typed while it runs, for the next save', async () => {
    const player = await savedPlayer({ scores: [1] })
    Object.assign(player, { name: 'Ada F', scores: [1, 2], age: 30 })
    // Changes both fields after 'Ada F' and [1,2] were sent. The save must neither overwrite them
    // nor take them for written, so they are left for the second save.
    onWrite(() => {
      player.name = 'Ada'
      player.scores?.push(3)
    })
    await player.$save()
    expect(stored(player)).toMatchObject({ name: 'Ada F', age: 30, scores: '[1,2]' })
    // The name is what it was before the edit that was written meanwhile.
    expect(player).toMatchObject({ name: 'Ada', age: 30, scores: [1, 2, 3] })

    await player.$save()
    expect(stored(player)).toMatchObject({ name: 'Ada', scores: '[1,2,3]' })
    expect(player.$isDirty()).toBe(false)
  })

  it('reports what the database refuses, and keeps the edit', async () => {
    const player = await savedPlayer()
    server.refuse(`players/${player.$id}`)
    player.name = 'Refused'
    await expect(player.$save()).rejects.toThrow(/permission/i)
    // The original value goes back to 'Ada', so the record stays dirty and the next save sends the
    // name again instead of stopping for want of a change.
    expect([player.name, player.$getOriginalValue('name'), player.$isDirty()]).toEqual([
      'Refused',
      'Ada',
      true,
    ])
    server.clearFaults()
    await player.$save()
    expect(stored(player)).toMatchObject({ name: 'Refused' })
  })

  it('keeps what is entered once more while a write goes on that is then refused', async () => {
    const club = await savedClub()
    const player = await savedPlayer({ club })
    // The save unbinds the player itself, but this list goes on listening and brings the write to
    // the same instance before the database has decided.
    const list = app.get('ClubDomain').$getPlayersList(club.$id)
    await vi.waitFor(() => expect(list.$size()).toBe(1))
    server.refuse(`players/${player.$id}`)
    player.name = 'Ada F'
    onWrite(() => {
      // Live lists show a write at once.
      expect(player.$getOriginalValue('name')).toBe('Ada F')
      // Equal to the original value of the moment, yet it has to count as an edit: once the write
      // is refused the original is 'Ada' again, and the name entered would otherwise be lost.
      player.name = 'Ada F'
      expect(player.$isDirty()).toBe(true)
    })
    await expect(player.$save()).rejects.toThrow(/permission/i)
    expect([player.name, player.$getOriginalValue('name')]).toEqual(['Ada F', 'Ada'])
  })

  it('writes nothing that breaks a rule, and goes on following the database', async () => {
    const player = await savedPlayer()
    player.age = 100
    // The save throws the `$errors` object of the instance itself, so callers and forms see the
    // same errors.
    await expect(player.$save()).rejects.toBe(player.$errors)
    expect(player.$errors.age).toMatchObject([
      { code: 'PlayerDomain.age.invalid.max.message', defaultCode: 'default.invalid.max.message' },
    ])
    // The save had unbound the player before it validated; this update arrives only because its
    // `finally` binds it again. The age entered stays, as an unsaved edit.
    server.write({ [`players/${player.$id}/name`]: 'Live' })
    await vi.waitFor(() => expect(player.name).toBe('Live'))
    expect(player.age).toBe(100)
  })

  it.each([
    ['in the background', false],
    ['on a screen', true],
  ])('does not bring back what was deleted meanwhile, and says so: %s', async (_where, isShown) => {
    const player = await savedPlayer()
    if (isShown) revertOnLeave(app.get('$rootScope').$new(), player)
    player.name = 'Ada F'
    // Writing the changed fields now would bring back a fragment of the record, which is why
    // `write` checks `$isGone()` before it sends anything. On a screen `settleEdits` comes before
    // that check.
    server.write({ [`players/${player.$id}`]: null })
    await vi.waitFor(() => expect(player.$isGone()).toBe(true))
    await expect(player.$save()).rejects.toHaveProperty('code', 'failure.gone.message')
    // No field is wrong, though all of them are empty by now.
    expect([player.$validate(), player.$hasErrors()]).toEqual([false, false])
    expect(stored(player)).toBeNull()
  })

  it.each([
    ['goes on when it is back', false, 'Ada F'],
    ['is not written any more once its member has cancelled', true, 'Ada'],
  ])('that has lost the connection %s', async (_outcome, isCancelled, name) => {
    const player = await savedPlayer()
    const database = app.get('FirebaseUtil')
    const update = database.update.bind(database)
    vi.spyOn(database, 'update').mockImplementationOnce((...args) => {
      // Comes before the write is sent, so that it stays open until the sign-in below.
      app.awaitSignIn()
      return update(...args)
    })
    player.name = 'Ada F'
    const saving = player.$save()
    await vi.waitFor(() => expect(database.update).toHaveBeenCalled())
    if (isCancelled) {
      // The save rejects at once, without waiting for the connection; the write behind it must
      // then not be sent at the sign-in.
      cancelSaves(0)
      await expect(saving).rejects.toBe(EDITING_GOES_ON)
    }
    const { firebaseToken } = await server.signUp(`Ada ${isCancelled}`)
    await app.signIn(firebaseToken)
    if (!isCancelled) await saving
    // Another save makes its way to the server and back, so a cancelled write that was still
    // waiting would show in the next line.
    await savedPlayer()
    expect(stored(player)).toMatchObject({ name })
  })

  it('does nothing without a change', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    const player = await savedPlayer()
    expect(await player.$save()).toBeNull()
    // A clean record gets the warning only when no earlier save is left unfinished; otherwise the
    // save would run the rest of that one.
    expect(warn).toHaveBeenCalledOnce()
  })
})

it.each([
  ['a refused save', false],
  ['a save that is then refused', true],
])('every page shows again what a record is when a screen ends after %s', async (_what, isLate) => {
  const player = await savedPlayer()
  const root = app.get('$rootScope')
  const shown: unknown[] = []
  root.$watch(
    () => player.name,
    (name) => shown.push(name),
  )
  const scope = root.$new()
  const follow = revertOnLeave(scope, player)
  player.name = 'Abandoned'
  let refuse = () => {}
  const answer = new Promise((_resolve, reject) => {
    refuse = reject
  })
  // The expectation is attached before the refusal, so the rejection never goes unhandled.
  // `follow` returns the very promise it was given.
  const refused = expect(follow(answer)).rejects.toBeUndefined()
  if (!isLate) refuse()
  if (!isLate) await refused
  // With the save settled, the edit is undone within this digest, so the page shows 'Ada' at once.
  // With the save on its way, 'Abandoned' stays until the answer, and the revert then has to start
  // a digest of its own.
  root.$apply(() => scope.$destroy())
  expect(shown.at(-1)).toBe(isLate ? 'Abandoned' : 'Ada')
  // Has no effect in the first case, where the promise is already rejected.
  refuse()
  await vi.waitFor(() => expect(shown.at(-1)).toBe('Ada'))
})

describe('the lists of an owner', () => {
  it('follow the field of the listed records that points back', async () => {
    const [roofers, painters] = [await savedClub(), await savedClub('Painters')]
    const player = await savedPlayer({ club: roofers })
    expect([playersOf(roofers), playersOf(painters)]).toEqual([[player.$id], []])

    player.club = painters
    await player.$save()
    // The lists can be read right after the save, because it waits for the `AfterSave` hooks
    // before it resolves.
    expect([playersOf(roofers), playersOf(painters)]).toEqual([[], [player.$id]])

    player.club = null
    await player.$save()
    expect(playersOf(painters)).toEqual([])
  })

  it('hold only the records that carry their flag', async () => {
    const club = await savedClub()
    const player = await savedPlayer({ club })
    expect([playersOf(club), playersOf(club, 'shy-players')]).toEqual([[player.$id], []])
    player.isShy = true
    await player.$save()
    expect(playersOf(club, 'shy-players')).toEqual([player.$id])
  })

  it('get the entry by a second save when the first could not write it', async () => {
    const club = await savedClub()
    server.refuse(`clubs-meta/${club.$id}`)
    const player = createPlayer({ club })
    await expect(player.$save()).rejects.toThrow(/permission/i)
    // The record is written before the entry in the list, so the failed save leaves a stored
    // player that no list holds.
    expect([stored(player), playersOf(club)]).toEqual([expect.anything(), []])

    server.clearFaults()
    // Nothing is left to write, but `save` remembers the instance as unfinished and runs the
    // `AfterSave` hooks again, which add the entry.
    expect(player.$isDirty()).toBe(false)
    await player.$save()
    expect(playersOf(club)).toEqual([player.$id])
  })

  it('forget the move of a save whose write was refused', async () => {
    const [roofers, painters] = [await savedClub(), await savedClub('Painters')]
    const player = await savedPlayer({ club: roofers })
    server.refuse(`players/${player.$id}`)
    player.club = painters
    await expect(player.$save()).rejects.toThrow(/permission/i)
    server.clearFaults()
    // The club is Roofers again. A move remembered from the refused save would now put the player
    // into the list of the Painters, though only the name is saved.
    player.$revert()
    player.name = 'Ada F'
    await player.$save()
    expect([playersOf(roofers), playersOf(painters)]).toEqual([[player.$id], []])
  })
})

describe('a linked document', () => {
  it('is made once, under the id of its owner', async () => {
    const club = await savedClub()
    const ground = await club.ground
    // Reads the grounds of all clubs, so it holds only as long as no earlier test in this file
    // asks for a ground.
    expect([server.read('grounds'), ground.$id]).toEqual([{ [club.$id]: { size: 0 } }, club.$id])
    expect(await club.$getGround()).toBe(ground)
    expect(await app.get('GroundDomain').$get(club.$id)).toBe(ground)
  })

  it('is asked for again after a failure', async () => {
    const club = await savedClub()
    server.refuse(`grounds/${club.$id}`)
    // The failed promise must not be kept: the same property, read again below, has to start a new
    // attempt.
    await expect(club.ground).rejects.toThrow(/permission/i)
    server.clearFaults()
    expect(await club.ground).toMatchObject({ size: 0 })
  })
})
