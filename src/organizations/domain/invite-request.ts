import { DEFAULT_ROLES } from '~/auth/default-roles'
import type { DomainLink } from '~/domain/entities'
import type { Constraint } from '~/domain/entities/fields/declaration'
import { hide } from '~/domain/entities/hide'
import { validateConstraint } from '~/domain/validation/domain-validation'
import type { FieldError } from '~/domain/validation/field-error'
import { ORGANIZATION_INVITE_CLASS_NAME } from '~/organizations/names'

/** What an invitation is made from; its errors and its text form are not sent. */
export interface InviteRequest {
  inviteeEmail: string
  inviteeName: string
  inviteeRole: DomainLink
  /** The contact that the invited person already is for the organization. */
  inviteeAlias: string | null
  /** The id of the organization. */
  organization: string
  $errors: FieldError[]
  toString(): string
}

interface Alias {
  $id: string
  email?: string | null
  name?: string | null
}

interface Invitee {
  inviteeName?: string | null
  inviteeEmail: string
}

const ROLE_COLLECTION = '_roles'

const CONSTRAINTS: Record<string, Constraint> = {
  inviteeEmail: { type: 'email', size: [1, 128] },
  inviteeName: { type: 'string', size: [0, 64], nullable: true },
  inviteeRoleId: { type: 'string', inList: DEFAULT_ROLES.toList() },
  inviteeRoleCollection: { type: 'string', inList: [ROLE_COLLECTION] },
  organization: { type: 'string' },
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** By name, or by the address where there is no name. */
export const nameInvitee = ({ inviteeName, inviteeEmail }: Invitee) => inviteeName || inviteeEmail

export function createInvite(alias?: Alias | null): InviteRequest {
  const request = {
    inviteeEmail: textOf(alias?.email),
    inviteeName: textOf(alias?.name),
    inviteeRole: { id: DEFAULT_ROLES.USER, collection: ROLE_COLLECTION },
    inviteeAlias: alias?.$id ?? null,
    organization: '',
  }
  hide(request, { $errors: [], toString: () => nameInvitee(request) })
  return request as InviteRequest
}

/** The form in which the server takes it. */
export function flattenInvite({ inviteeRole, ...request }: Partial<InviteRequest>) {
  return inviteeRole
    ? { ...request, inviteeRoleId: inviteeRole.id, inviteeRoleCollection: inviteeRole.collection }
    : request
}

/** Keeps what is wrong with the request in its `$errors`. */
export function validateInvite(request: InviteRequest) {
  const data: Record<string, unknown> = flattenInvite(request)
  request.$errors = Object.entries(CONSTRAINTS).flatMap(([name, constraint]) =>
    validateConstraint(data[name], constraint, [], ORGANIZATION_INVITE_CLASS_NAME, name),
  )
  return request.$errors.length === 0
}
