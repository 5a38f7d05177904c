import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { loadStoredState, type StoredState } from '~/state/persistence'
import { takeUpWork, unsentInState } from '~/state/unsent/unsent-in-state'
import type { UnsentWork } from '~/state/unsent/unsent-work'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import { getKeptStatuses } from './selectors'

type KeptState =
  /** On its way. */
  | 'moving'
  /** The same for so long that its member was told that it waits. */
  | 'late'
  | 'waiting'
  /** It goes on only when its member says so. */
  | 'refused'
  /** The same, and its record has gone: what was written for it is being shown once more. */
  | 'ended'
  /** The server has it, and its record is about to show it. */
  | 'taken'
  /** The same for long: nothing that shows the record has heard of it. */
  | 'unheard'

export interface ChosenStatus {
  /** Of the record. */
  id: string
  collection: string
  name?: string
  /** The ids of the work that the record is part of. */
  within?: readonly string[]
  /** The status that its member saw when they chose. */
  seen?: string | null
  next: string
  /** Why they reject it. */
  comment?: string
  /** What the server may have got of this member by now. */
  tried?: readonly string[]
  /** The message key of why it was refused last. */
  refusal?: string
}

export interface KeptStatus extends ChosenStatus {
  state: KeptState
  tried: readonly string[]
  /** The page of a browser that alone has files which go first. */
  page?: string
}

/** By the ids of their records: what members have chosen, until the records show it. */
export type KeptStatuses = Readonly<Record<string, KeptStatus>>

/** How it goes on in another page. What the server has needs no page to go on. */
const TAKEN_UP: Partial<Record<KeptState, 'waiting' | 'refused'>> = {
  moving: 'waiting',
  late: 'waiting',
  waiting: 'waiting',
  refused: 'refused',
  ended: 'refused',
}

/** Whether its member was told that it waits on this device. */
export const isWaiting = (kept?: KeptStatus | null) =>
  kept?.state === 'waiting' || kept?.state === 'late'

type Outcome = Pick<KeptStatus, 'id' | 'next' | 'refusal'> & { state?: KeptState }

const { prefix } = getKeptStatuses
export const chooseStatus = makeActionCreator<ChosenStatus & { isOffline: boolean }>(
  prefix,
  'CHOOSE_STATUS',
)
/** One that waits is tried again. */
export const resumeStatus = makeActionCreator<Pick<KeptStatus, 'id'>>(prefix, 'RESUME_STATUS')
/** Its member has decided with this in sight. */
export const seeStatus = makeActionCreator<Pick<KeptStatus, 'id' | 'seen'>>(prefix, 'SEE_STATUS')
/** Names the page that has files which go first, or none. */
export const tieStatus = makeActionCreator<Pick<KeptStatus, 'id' | 'page'>>(prefix, 'TIE_STATUS')
/** Takes over what the page that it is tied to has made of it, as the device knows that. */
export const followStatus = makeActionCreator<
  Pick<KeptStatus, 'id' | 'page'> & { stored: StoredState }
>(prefix, 'FOLLOW_STATUS')
/** What has become of a choice; without a state there is nothing more to keep of it. */
export const settleStatus = makeActionCreator<Outcome>(prefix, 'SETTLE_STATUS')

export const isToBeSent = (kept?: KeptStatus) =>
  kept !== undefined && TAKEN_UP[kept.state] === 'waiting'

const send = (kept: ChosenStatus, state: KeptState): KeptStatus => ({
  ...kept,
  state,
  tried: [...new Set([...(kept.tried ?? []), kept.next])],
})

const takeUp = (stored: StoredState): KeptStatuses => {
  const left = takeUpWork<KeptStatus>({}, stored, ['tasks', KEPT_STATUSES_NAME], {})
  const takenUp = Object.values(left).flatMap((kept) => {
    const state = TAKEN_UP[kept.state]
    return state ? [[kept.id, { ...kept, state }]] : []
  })
  return Object.fromEntries(takenUp)
}

const change = (statuses: KeptStatuses, id: string, update: (kept: KeptStatus) => KeptStatus) => {
  const kept = statuses[id]
  return kept ? { ...statuses, [id]: update(kept) } : statuses
}

const reduce = reduceCases<KeptStatuses>([
  on(chooseStatus, (statuses, { isOffline, ...choice }) => {
    // Whoever chooses now sees what has become of the files.
    const chosen = { ...choice, page: undefined }
    const { [chosen.id]: former, ...others } = statuses
    const { tried = [] } = former && former.state !== 'refused' ? former : chosen
    const put = (kept: KeptStatus) => ({ ...others, [kept.id]: kept })
    const isLater = isToBeSent(former)
    if (!isLater && !isOffline) return put(send({ ...chosen, tried }, 'moving'))
    // The former choice has hidden what others have done since.
    const seen = isLater ? former?.seen : chosen.seen
    // Nobody has to know of what was taken back in time.
    if (chosen.next === seen && !tried.length) return others
    // It goes after what is on its way to the record.
    const state = isLater && former?.state !== 'waiting' ? 'late' : 'waiting'
    return put({ ...chosen, seen, tried, state })
  }),
  on(resumeStatus, (statuses, { id }) => change(statuses, id, (kept) => send(kept, 'late'))),
  on(seeStatus, (statuses, { id, seen }) => change(statuses, id, (kept) => ({ ...kept, seen }))),
  on(tieStatus, (statuses, { id, page }) => change(statuses, id, (kept) => ({ ...kept, page }))),
  on(followStatus, (statuses, { id, page, stored }) => {
    const { [id]: kept, ...others } = statuses
    if (kept?.page !== page || kept?.state !== 'waiting') return statuses
    const { [id]: latest } = takeUp(stored)
    return latest ? { ...others, [id]: latest } : others
  }),
  on(settleStatus, (statuses, { id, next, state, refusal }) => {
    const { [id]: kept, ...others } = statuses
    if (!kept) return statuses
    // Its member has chosen another meanwhile, which may go now.
    if (kept.next !== next)
      return kept.state === 'late' ? { ...others, [id]: { ...kept, state: 'waiting' } } : statuses
    return state ? { ...others, [id]: { ...kept, state, refusal } } : others
  }),
  on(loadStoredState, (statuses, stored) => ({ ...takeUp(stored), ...statuses })),
])

export const keptStatuses = (statuses: KeptStatuses = {}, action: ReduxAction) =>
  reduce(statuses, action)

const describe = ({ id, collection, name, state, refusal }: KeptStatus): UnsentWork[] => {
  const rest = TAKEN_UP[state]
  if (!rest) return []
  return [
    {
      kind: 'edit',
      id: `${collection}/${id}/status`,
      userId: getSignedInUserId(),
      target: { id, collection, name },
      status: state === 'moving' ? state : rest,
      refusal,
    },
  ]
}

export const unsentStatuses = unsentInState(getKeptStatuses, (statuses) =>
  Object.values(statuses).flatMap(describe),
)
