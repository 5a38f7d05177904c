import { CREATE_ORG_NAME, UPDATE_ORG_NAME } from '~/organizations/names'
import { combineSlices } from '~/state/slices'
import { createOrgRequest } from './create-org'
import type { OrgState } from './selectors'
import { updateOrgRequestModal } from './update-org'

export const org = combineSlices<OrgState>({
  [CREATE_ORG_NAME]: createOrgRequest.reducers.reducer,
  [UPDATE_ORG_NAME]: updateOrgRequestModal.reducers.reducer,
})

export const epics = [...createOrgRequest.epics.epics, ...updateOrgRequestModal.epics.epics]
