import { USER_COLLECTION } from '~/auth/names'
import { makeModuleLogger } from '~/core-utilities/logging/logger'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import { buildUpdateRequestModal } from '~/state/modals/request-modal-builders'
import type { RootState } from '~/state/root-state'

/** What a member sees of themselves. */
export interface ProfileRecord {
  /** Of the user. */
  id: string
  name?: string | null
  firstName?: string | null
  lastName?: string | null
  email?: string | null
}

declare module '~/state/root-state' {
  interface RootState {
    userProfile: RequestModalState<{ model: ProfileRecord }>
  }
}

export const getUpdateProfile = ({ userProfile }: RootState) => userProfile

/** Lets members change their names; `components/update-profile-dialog` gives it its form. */
export const { requestModal: updateProfileModal, setForm } = buildUpdateRequestModal<
  { model: ProfileRecord },
  Partial<Pick<ProfileRecord, 'name' | 'firstName' | 'lastName'>>
>({
  prefix: '@@updateProfile',
  getState: getUpdateProfile,
  path: USER_COLLECTION,
  logger: makeModuleLogger('user')('redux'),
})
