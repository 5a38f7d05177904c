import { buildLogger } from '~/requirements/logger'
import { INFO_MODAL_NAME } from '~/requirements/names'
import type { FileRequirement } from '~/requirements/requirement-record'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import type { ShowMeta } from '~/state/modals/modal-state'
import { type EpicsOptions, ReactReduxModalEpics } from '~/state/modals/react-redux-modal-epics'

type Shown = Partial<FileRequirement>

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

export const showModal = makeActionCreator<Shown, ShowMeta>(PREFIX, 'showModal')
export const hideModal = makeActionCreator(PREFIX, 'hideModal')

const reduce = reduceCases<InfoModalState>([
  on(showModal, (state, model) => ({ ...state, isShowingModal: true, model })),
  on(hideModal, () => initialState),
])

export const infoModal = (state = initialState, action: ReduxAction) => reduce(state, action)

/** `components/info-modal` brings the dialog, before the first show. */
export const infoModalDialog: EpicsOptions = {
  logger: buildLogger('epics'),
  modalOptions: {
    isLegacy: true,
    modalProps: { modalClass: 'InfoModalModal', useScrollWrapper: false },
  },
}

export const infoModalEpics = new ReactReduxModalEpics({ showModal, hideModal }, infoModalDialog)
