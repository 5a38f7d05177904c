/*
 * Keeps which requirement the info dialog shows and connects that state to the dialog's view. The
 * same two actions feed the reducer and the modal epics, so the state and the visible dialog
 * change together.
 */
import { buildLogger } from '~/requirements/logger'
import type { FileRequirement } from '~/requirements/requirement-record'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { bindFace } from '~/state/modals/dialog-face'
import type { ShowMeta } from '~/state/modals/modal-state'
import { ReactReduxModalEpics } from '~/state/modals/react-redux-modal-epics'
import { getInfoModal } from './selectors'

/**
 * Partial, because the closed dialog has a model with nothing but an empty name and description.
 */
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

/**
 * The prefix comes from the selector of this state, which ties the action names to the part they
 * change.
 */
export const showModal = makeActionCreator<Shown, ShowMeta>(getInfoModal.prefix, 'showModal')
export const hideModal = makeActionCreator(getInfoModal.prefix, 'hideModal')

/**
 * Showing replaces the whole model, so no field of an earlier requirement lingers. Hiding goes
 * back to the initial object and forgets the model.
 */
const reduce = reduceCases<InfoModalState>([
  on(showModal, (state, model) => ({ ...state, isShowingModal: true, model })),
  on(hideModal, () => initialState),
])

export const infoModal = (state = initialState, action: ReduxAction) => reduce(state, action)

const logger = buildLogger('epics')

/** Tells all that a requirement for files says of itself. */
export const infoModalEpics = new ReactReduxModalEpics(
  { showModal, hideModal },
  {
    ...bindFace(
      {
        // The view is imported only when the loader is called, which keeps it out of the code that
        // loads with the store.
        loadComponent: async () =>
          (await import('~/requirements/components/info-modal')).InfoModalView,
      },
      { actions: { showModal, hideModal }, getState: getInfoModal, logger },
    ),
    modalOptions: {
      isLegacy: true,
      modalProps: { modalClass: 'InfoModalModal', useScrollWrapper: false },
    },
    logger,
  },
)
