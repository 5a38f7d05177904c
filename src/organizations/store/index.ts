/*
 * Joins the requests that create and update an organization into one slice.
 */
import { defineSlice } from '~/state/define-slice'
import { createOrgRequest } from './create-org'
import { updateOrgRequestModal } from './update-org'

export const orgSlice = defineSlice('org', [createOrgRequest, updateOrgRequestModal])
