import { DEFAULT_ROLES } from '~/auth/default-roles'
import { mapInSlices } from '~/core-utilities/map-in-slices'
import {
  createInvite,
  type InviteRequest,
  validateInvite,
} from '~/organizations/domain/invite-request'
import { type CsvTable, toColumnName } from '~/platform/csv'

/** The columns of the file; only the address must be there. */
export const INVITE_COLUMNS = ['name', 'email', 'role']

/** One invitation, and the line of the file that asks for it. */
export interface InviteRow {
  line: number
  request: InviteRequest
  /** Whether the file names it. */
  hasRole: boolean
}

/** A role by its id or its name; none is the least one. */
const toRoleId = (cell = '') => toColumnName(cell.trim()) || DEFAULT_ROLES.USER

/** Makes an invitation of each row; null for a file that does not say where the addresses are. */
export async function readInvites({ data, lines }: CsvTable, organization: string) {
  const [header = [], ...rows] = data
  const columns = header.map((cell) => toColumnName(cell.trim()))
  const [name, email, role] = INVITE_COLUMNS.map((column) => columns.indexOf(column))
  if (email === -1) return null

  const invites = await mapInSlices(rows, (cells, row): InviteRow | null => {
    const read = (column = -1) => cells[column]?.trim() ?? ''
    if (!cells.some((cell) => cell.trim())) return null
    const request = Object.assign(createInvite(), {
      organization,
      inviteeName: read(name),
      inviteeEmail: read(email),
      inviteeRole: { id: toRoleId(read(role)), collection: '_roles' },
    })
    validateInvite(request)
    return { line: lines[row + 1] ?? 0, request, hasRole: read(role) !== '' }
  })
  return invites.filter((invite) => invite !== null)
}
