/*
 * Sets up the modal that saves a member's profile: it loads the dialog, sends a PATCH to that
 * user's address and keeps its progress under userProfile in the root state.
 */
import { USER_COLLECTION } from '~/auth/names'
import { getId } from '~/core-utilities/links'
import { makeModuleLogger } from '~/core-utilities/logging/logger'
import { apiUrl, getApiToken } from '~/core-utilities/rest-access'
import { UpdateModal } from '~/state/modals/update-modal'
import type { UpdateModalState } from '~/state/modals/update-modal-state'
import type { RootState } from '~/state/root-state'

/**
 * Merges the key into the shared RootState type, so the selector below type-checks.
 */
declare module '~/state/root-state' {
  interface RootState {
    userProfile: UpdateModalState
  }
}

export const getUpdateProfile = ({ userProfile }: RootState) => userProfile

/** Lets members change their names. */
export const profileModal = new UpdateModal({
  prefix: '@@updateProfile',
  getState: getUpdateProfile,
  requestMethod: 'PATCH',
  requestUrl: ({ payload }) => apiUrl(USER_COLLECTION, getId(payload.data)),
  // Being a function, it reads the token when called, not when this module loads.
  getHeaders: () => ({ Authorization: `Bearer ${getApiToken()}`, 'Cache-Control': 'no-cache' }),
  requestOptions: { mode: 'cors' },
  showMessageTime: 0,
  modalOptions: {
    isLegacy: true,
    modalProps: { modalClass: 'UserProfileModal', useScrollWrapper: true },
  },
  // The import delays loading the dialog's code until it is needed.
  loadComponent: async () => (await import('~/user/components/update-profile-dialog')).UserProfile,
  logger: makeModuleLogger('user')('redux'),
})
