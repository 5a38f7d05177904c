import angular from 'angular'
import { blockClicks } from '~/platform/dialogs/click-block'
import { setModalOpen } from '~/platform/dialogs/modal-open'
import { phoneBridge } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { ModalManager } from './modal-manager'
import { guardPages, injectQuestion } from './unsaved-entries'

/** The one manager of the app. The epics that open dialogs ask for it, so it is there from the start. */
const buildModalManager = injectable(
  ['$ngRedux'],
  ($ngRedux) =>
    new ModalManager(
      {
        onOpen(_manager, { config }) {
          blockClicks()
          if (config.isLegacy) setModalOpen('component', true)
        },
        onClose({ modals }) {
          phoneBridge.keyboard?.hide()
          setModalOpen(
            'component',
            modals.stack.some(({ config }) => config.isLegacy),
          )
        },
      },
      $ngRedux,
    ),
)

export const reactModalsModule = angular
  .module('app.core-utilities.react-modals', ['ngRedux'])
  .factory('modalManager', buildModalManager)
  .run(injectQuestion)
  .run(guardPages).name
