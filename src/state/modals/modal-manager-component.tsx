import { useLayoutEffect, useState } from 'react'
import { ErrorBoundary } from '~/state/components/error-boundary'
import type { ModalRecord } from './modal-stack'

type ShowModals = (modals: readonly ModalRecord[]) => void

/** Draws the open dialogs, the top one last. */
export const ModalManagerComponent = ({ onInit }: { onInit?: (show: ShowModals) => void }) => {
  const [modals, setModals] = useState<readonly ModalRecord[]>([])
  useLayoutEffect(() => onInit?.(setModals), [onInit])

  return modals.map(({ key, component: Modal, config, overlay, onSuccess, onCancel }, index) => (
    // A dialog that cannot be drawn is cancelled with its error, and takes no other dialog with it.
    <ErrorBoundary key={key} onError={onCancel}>
      <Modal
        isOnTop={index === modals.length - 1}
        overlay={overlay}
        body={Modal}
        onSuccess={onSuccess}
        onCancel={onCancel}
        modalProps={config.modalProps}
        {...config}
      />
    </ErrorBoundary>
  ))
}
