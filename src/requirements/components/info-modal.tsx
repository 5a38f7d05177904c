import { I18nMessage } from '~/core-utilities/i18n'
import { logger } from '~/requirements/logger'
import {
  hideModal,
  type InfoModalState,
  infoModalDialog,
  showModal,
} from '~/requirements/store/info-modal'
import { getInfoModal } from '~/requirements/store/selectors'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import { ReactReduxModalHOC, type StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import { FileRequirementForm } from './requirement-forms'

const InfoModalView = ({ model, onClose }: InfoModalState & StoreBoundModalProps) => (
  <Modal>
    <ModalHeader modalHeaderLabel={<I18nMessage message="tasks.info.header.label" />} />
    <ModalContent>
      <FileRequirementForm model={model} isEditing={false} />
    </ModalContent>
    <ModalFooter>
      <button type="button" className="button" onClick={onClose}>
        <I18nMessage message="default.close.label" />
      </button>
    </ModalFooter>
  </Modal>
)

/** All that a requirement for files says of itself. */
infoModalDialog.modalComponent = ReactReduxModalHOC(InfoModalView, {
  actions: { showModal, hideModal },
  getState: getInfoModal,
  logger,
})
