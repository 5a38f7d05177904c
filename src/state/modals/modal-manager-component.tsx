import { Component, type ReactNode, useLayoutEffect, useState } from 'react'
import type { ModalRecord } from './modal-stack'

/** A dialog that cannot be drawn is cancelled with its error, and takes no other dialog with it. */
class ModalBoundary extends Component<{
  onCancel: ModalRecord['onCancel']
  children: ReactNode
}> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    this.props.onCancel(error)
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children
  }
}

type ShowModals = (modals: readonly ModalRecord[]) => void

/** Draws the open dialogs, the top one last. */
export const ModalManagerComponent = ({ onInit }: { onInit?: (show: ShowModals) => void }) => {
  const [modals, setModals] = useState<readonly ModalRecord[]>([])
  useLayoutEffect(() => onInit?.(setModals), [onInit])

  return modals.map(({ key, component: Modal, config, overlay, onSuccess, onCancel }, index) => (
    <ModalBoundary key={key} onCancel={onCancel}>
      <Modal
        isOnTop={index === modals.length - 1}
        overlay={overlay}
        body={Modal}
        onSuccess={onSuccess}
        onCancel={onCancel}
        modalProps={config.modalProps}
        {...config}
      />
    </ModalBoundary>
  ))
}
