import { I18nMessage } from '~/core-utilities/i18n'
import type { InfoModalState } from '~/requirements/store/info-modal'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import type { StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import { FileRequirementForm } from './requirement-forms'

export const InfoModalView = ({ model, onClose }: InfoModalState & StoreBoundModalProps) => (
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
