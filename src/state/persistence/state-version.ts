import { type Migration, migrate } from '~/core-utilities/storage'
import type { StoredState } from './engine'

declare module '~/state/root-state' {
  interface RootState {
    stateVersion: number
  }
}

export const stateVersionProp = 'stateVersion'

interface FormerAnswers {
  begunAnswers?: Record<string, { requirement: unknown }>
}

/** Answers that were not sent yet stood with the requirements that had asked for them. */
function moveBegunAnswers(state: unknown) {
  const { requirements, ...others } = state as StoredState & { requirements?: FormerAnswers }
  const begun = Object.entries(requirements?.begunAnswers ?? {}).map(
    ([response, { requirement, ...draft }]) => [response, { ...draft, record: requirement }],
  )
  return begun.length > 0
    ? { ...others, forms: { begunAnswers: Object.fromEntries(begun) } }
    : state
}

/** How a state that an earlier version of the app has stored becomes one of today. */
const MIGRATIONS: readonly Migration[] = [{ version: 2, onUpdate: moveBegunAnswers }]

const STATE_VERSION = MIGRATIONS.at(-1)?.version ?? 1

export const versionReducer = () => STATE_VERSION

export const toPresentState = (stored: StoredState) =>
  (migrate({ version: stored[stateVersionProp], data: stored }, MIGRATIONS) ?? {}) as StoredState
