/**
 * Keeps the class and collection names for organizations and their invitations in one place, so
 * that importing code shares one spelling.
 */
export const ORGANIZATION_CLASS_NAME = 'OrganizationDomain'
export const ORGANIZATION_COLLECTION = 'organizations'

export const ORGANIZATION_INVITE_CLASS_NAME = 'OrganizationInviteDomain'
export const ORGANIZATION_INVITE_COLLECTION = 'organization-invites'
export const USER_INVITE_COLLECTION = 'user-invites'
export const INVITE_ACCESS_CODE_COLLECTION = 'organization-invite-access-codes'
