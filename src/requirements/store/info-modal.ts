import { INFO_MODAL_NAME } from '~/requirements/names'
import type { RequirementRecord } from '~/requirements/requirement-record'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'

type Shown = Partial<RequirementRecord>

export interface InfoModalState {
  isShowingModal: boolean
  /** The requirement that the dialog tells of. */
  model: Shown
}

export const initialState: InfoModalState = {
  isShowingModal: false,
  model: { name: '', description: '' },
}

const PREFIX = `@@${INFO_MODAL_NAME}`

export const showModal = makeActionCreator<Shown>(PREFIX, 'showModal')
export const hideModal = makeActionCreator(PREFIX, 'hideModal')

const reduce = reduceCases<InfoModalState>([
  on(showModal, (state, model) => ({ ...state, isShowingModal: true, model })),
  on(hideModal, () => initialState),
])

export const infoModal = (state = initialState, action: ReduxAction) => reduce(state, action)
