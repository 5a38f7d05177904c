export const ORGANIZATION_CLASS_NAME = 'OrganizationDomain'
export const ORGANIZATION_COLLECTION = 'organizations'

export const ORGANIZATION_INVITE_CLASS_NAME = 'OrganizationInviteDomain'
export const ORGANIZATION_INVITE_COLLECTION = 'organization-invites'
export const USER_INVITE_COLLECTION = 'user-invites'
export const INVITE_ACCESS_CODE_COLLECTION = 'organization-invite-access-codes'

export const CREATE_ORG_NAME = 'createOrg'
export const CREATE_ORG_PREFIX = `@@${CREATE_ORG_NAME}`
export const UPDATE_ORG_NAME = 'updateOrg'
export const UPDATE_ORG_PREFIX = `@@${UPDATE_ORG_NAME}`
