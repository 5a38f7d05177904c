import { getId } from '~/core-utilities/links'
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import type { RootState } from '~/state/root-state'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  hydrateAsset,
  hydrateOrganization,
  hydrateProject,
  hydrationFailed,
  type ListedRecords,
  type OrganizationHydration,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from './actions'
import { constructAssetProjectId } from './asset-project-id'
import type { LiveItemName, ModelState } from './model-state'

// Records take their time to load. So it is kept here what was chosen last, from the very choice on, and
// what arrives without being wanted any more is dropped.
//
// A screen asks `getShownId` which record it is about, and `isAwaited` whether that is still to come.
// A request is about the same: `getShownId`, or `getJoinedId` for an asset within a project.
// A move starts from `getNextModel`, where all that is on its way will have ended.

/** What members choose in the model; all else follows from it. */
export type ChosenName = 'organization' | 'project' | 'asset'

interface Selection {
  /** Unset while it is looked up what the member worked on last. */
  id?: string | null
  listed?: ListedRecords
}

interface Choice {
  /** Null for none. */
  id?: string | null
  /** The payload that brought it. What a move names arrives together, or not at all. */
  by: Selection | OrganizationHydration
}

interface ChoicesState {
  /** The organization that was chosen last. */
  organizationId?: string | null
  /** What has not arrived in the model yet. */
  pending: { [Name in ChosenName]?: Choice }
}

declare module '~/state/root-state' {
  interface RootState {
    choices: ChoicesState
  }
}

/** To be looked up by whoever finds it pending. */
const restored = (): Choice => ({ by: { id: undefined } })

const INITIAL: ChoicesState = {
  pending: { organization: restored(), project: restored(), asset: restored() },
}

const end = (state: ChoicesState, by?: object): ChoicesState => ({
  ...state,
  pending: Object.fromEntries(
    Object.entries(state.pending).filter(([, choice]) => choice.by !== by),
  ),
})

const choose =
  (name: ChosenName) =>
  (state: ChoicesState, by: Selection): ChoicesState => {
    const { pending, ...rest } = end(state, state.pending[name]?.by)
    return { ...rest, pending: { ...pending, [name]: { id: by.id, by } } }
  }

/** Whatever was chosen in another organization does not count in this one. */
const enter = (organizationId: string | null): ChoicesState => ({
  organizationId,
  pending: organizationId ? { project: restored(), asset: restored() } : {},
})

/** A record of its own, which may wait for the network while there is none in its place. */
const isSelected = (choice?: Choice) => Boolean(choice?.id && 'id' in choice.by)

const arrive =
  (name: ChosenName) => (state: ChoicesState, record: Partial<Record<ChosenName, object | null>>) =>
    record[name] || !isSelected(state.pending[name]) ? end(state, state.pending[name]?.by) : state

const move = (state: ChoicesState, by: OrganizationHydration): ChoicesState => ({
  ...state,
  pending: {
    organization: { id: by.nextOrgId, by },
    project: { id: by.nextPrjId, by },
    asset: { id: by.nextAstId, by },
  },
})

const reduce = reduceCases<ChoicesState>([
  on(selectedOrganization, (state, choice) =>
    choose('organization')(choice.id === state.organizationId ? state : enter(choice.id), choice),
  ),
  on(selectedProject, choose('project')),
  on(selectedAsset, choose('asset')),
  on(hydrateOrganization, move),
  on(hydrateProject, move),
  on(hydrateAsset, move),
  on(hydrationFailed, (state, { hydration }) => end(state, hydration)),
  on(assignOrganizationToModel, (state, payload) => {
    const id = getId(payload.organization) ?? null
    const isExpected =
      id === state.organizationId || (!id && isSelected(state.pending.organization))
    return isExpected ? arrive('organization')(state, payload) : enter(id)
  }),
  on(assignProjectToModel, arrive('project')),
  on(assignAssetToModel, arrive('asset')),
])

export const choices = (state: ChoicesState = INITIAL, action: ReduxAction) => reduce(state, action)

export const getPending = ({ choices: { pending } }: RootState, name: LiveItemName) =>
  (pending as { [Name in LiveItemName]?: Choice })[name]

/** What shows already: the records of a choice may come later, those of a move come with all others. */
export function getShownId(state: RootState, name: LiveItemName): string | null {
  const id = getId(state.model[name]) ?? null
  // It comes after the two that it joins.
  if (name === 'assetProject') return id === getJoinedId(state) ? id : null
  const choice = getPending(state, name)
  return choice && 'id' in choice.by ? (choice.id ?? null) : id
}

/** Of the shown asset in the shown project, which need not belong together. */
export const getJoinedId = (state: RootState) =>
  constructAssetProjectId(getShownId(state, 'project'), getShownId(state, 'asset'))

/** What a list has told of a record that was chosen there and has not come yet. */
export const getListed = <Name extends LiveItemName>(
  { choices }: RootState,
  name: Name,
  id: string | null,
): ListedRecords[Name] =>
  Object.values(choices.pending)
    .map(({ by }) => ('listed' in by ? by.listed?.[name] : undefined))
    .find((record) => record?.id === id)

/** It shows already, and its record is still to come. */
export function isAwaited(state: RootState, name: ChosenName) {
  const id = getShownId(state, name)
  return id !== null && id !== getId(state.model[name])
}

/** The model as it will be, once all that is on its way has arrived. */
export function getNextModel(state: RootState) {
  const next = Object.entries(state.choices.pending).flatMap(([name, { id }]) =>
    id === undefined ? [] : [[name, id && { id }]],
  )
  const model = { ...state.model, ...Object.fromEntries(next) } as ModelState
  if (!next.length) return model
  const joinedId = constructAssetProjectId(getId(model.project), getId(model.asset))
  return { ...model, assetProject: joinedId && { id: joinedId } } as ModelState
}
