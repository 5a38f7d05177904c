import { pushId } from './data/push-id'
import { addMember } from './features/members'
import type { Role } from './features/roles'
import { userRecords } from './features/users'
import { addAccount } from './identity/accounts'
import { hashPassword } from './identity/passwords'
import type { Context, Surroundings } from './model/feature'
import { recordCommand } from './model/record-commands'

export const SAMPLE_PASSWORD = 'field-work'

const MEMBERS: { name: string; job: string; role: Role }[] = [
  { name: 'Ines Okafor', job: 'Operations manager', role: 'owner' },
  { name: 'Tomas Berg', job: 'Network planner', role: 'admin' },
  { name: 'Priya Nair', job: 'Site supervisor', role: 'power_user' },
  { name: 'Jonah Whitfield', job: 'Rigger', role: 'user' },
]

const addressOf = (name: string) => `${name.toLowerCase().replace(' ', '.')}@example.com`

export const SAMPLE_SIGN_INS = MEMBERS.map(({ name, role }) => ({ email: addressOf(name), role }))

/** Someone who has no account yet, but an invitation to the sample organization. */
export const SAMPLE_INVITEE = { inviteeName: 'Noor Haddad', inviteeEmail: addressOf('Noor Haddad') }

const CONTACTS = [
  ['Marguerite Lowe', 'Landowner, Scar Top', '+44 1756 496 0112'],
  ['Dilwyn Pugh', 'County highways office', '+44 1524 496 0187'],
  ['Aiko Tanabe', 'Antenna supplier', '+44 113 496 0145'],
]

const TEAM_TYPES = [
  { name: 'Crew', namePlural: 'Crews', teams: ['North crew', 'Coast crew'] },
  { name: 'Inspection team', namePlural: 'Inspection teams', teams: ['Height safety'] },
]

/** Name, code, address, and where it stands: longitude and latitude. */
const ASSETS: [string, string, string, number, number][] = [
  ['Scar Top mast', 'CV-014', 'Scar Top Lane, Malham', -2.158, 54.063],
  ['Ribblehead repeater', 'CV-021', 'Low Sleights Road, Ribblehead', -2.36, 54.206],
  ['Settle exchange roof', 'CV-022', 'Duke Street, Settle', -2.277, 54.068],
  ['Bowland Knotts mast', 'CV-030', 'Keasden Road, Clapham', -2.423, 54.05],
  ['Ingleton water tower', 'CV-033', 'Back Gate, Ingleton', -2.468, 54.154],
  ['Hawes cabinet 3', 'CV-041', 'Burtersett Road, Hawes', -2.191, 54.303],
  ['Hawes cabinet 10', 'CV-042', 'Gayle Lane, Hawes', -2.197, 54.3],
  ['Heysham harbour light', 'CV-050', 'North Quay, Heysham', -2.916, 54.033],
  ['Morecambe pier pole', 'CV-051', 'Marine Road, Morecambe', -2.875, 54.072],
  ['Grange promenade pole', 'CV-052', 'The Esplanade, Grange-over-Sands', -2.909, 54.192],
  ['Sedbergh school roof', 'CV-060', 'Loftus Hill, Sedbergh', -2.53, 54.321],
  [
    'Kirkby Lonsdale old station goods yard, temporary cabinet behind the weighbridge (replaces the one lost in the February flood)',
    'CV-061',
    'Station Yard, Kirkby Lonsdale',
    -2.597,
    54.203,
  ],
]

interface SampleProject {
  name: string
  description?: string
  status?: string
  isPrivate?: boolean
  /** Places in the list of assets. */
  assets: number[]
}

const PROJECTS: SampleProject[] = [
  {
    name: 'Mast strengthening 2026',
    description: 'New bracing and guy wires before the winter storms.',
    status: 'in_progress',
    assets: [0, 1, 3],
  },
  { name: 'Yearly height inspection', status: 'in_progress', assets: [0, 1, 2, 3, 4, 10] },
  { name: 'Cabinet replacement, Wensleydale', assets: [5, 6, 11] },
  {
    name: 'Coast lights to LED',
    description: 'Smith & Sons deliver the lamps; we mount and photograph them.',
    status: 'in_progress',
    assets: [7, 8, 9],
  },
  { name: 'Flood repair, Lune valley', status: 'complete', assets: [11] },
  { name: 'Rooftop antenna survey', assets: [2, 4, 10] },
  { name: 'Power supply back-up batteries', assets: [1, 3, 5, 6] },
  { name: 'Site 2 access road', assets: [0] },
  { name: 'Site 10 access road', assets: [3] },
  { name: 'Heysham quay cabling', status: 'cancelled', assets: [7] },
  {
    name: 'Tender for the southern dales',
    description: 'Only for those who write the offer.',
    isPrivate: true,
    assets: [],
  },
  {
    name: 'Joint programme with the county highways office for the renewal of all roadside cabinets between Settle and Hawes',
    assets: [2, 5, 6],
  },
]

/** A field-work company to try the app with, made by the same commands that the app sends. */
export async function addSampleData(surroundings: Surroundings) {
  const { store, model } = surroundings
  const hash = await hashPassword(SAMPLE_PASSWORD)
  store.transaction(() => {
    const uids = MEMBERS.map(({ name }) => {
      const uid = pushId()
      const [firstName, lastName] = name.split(' ')
      const email = addressOf(name)
      addAccount(store, uid, email, hash)
      store.write(userRecords(uid, { firstName, lastName, email }))
      return uid
    })
    const context: Context = { ...surroundings, uid: uids[0] as string }
    const run = (method: string, input: object) => {
      const command = model.commands.get(method) ?? recordCommand(model, method)
      return command?.(context, { ...input }) as Record<string, string>
    }

    const orgId = run('organizations/create', {
      name: 'Calder Valley Field Services',
      description: 'Masts, poles and cabinets between the dales and the coast.',
    }).organizationId as string
    const profiles = MEMBERS.map(({ role, job }, place) => {
      const profile = addMember(store, orgId, uids[place] as string, role)
      run('personnel/update', { id: profile, role: job })
      return profile
    })
    run('organizations/create', { name: 'Bay Rescue Volunteers' })
    run('organizations/invites/send', { data: { ...SAMPLE_INVITEE, organization: orgId } })

    for (const [name, role, phone] of CONTACTS)
      run('personnel/create', { name, role, phone, orgId })
    for (const { teams, ...type } of TEAM_TYPES) {
      const { id } = run('team-types/create', { ...type, orgId })
      for (const name of teams) {
        const { id: teamId } = run('teams/create', { name, type: id, orgId })
        run('teams/members/update', { data: { teamId, add: profiles.slice(1) } })
      }
    }

    const assets = ASSETS.map(([name, identifier, address, ...coordinates]) => {
      const properties = { address, coordsMatch: true }
      const geo = { type: 'Feature', geometry: { type: 'Point', coordinates }, properties }
      return run('assets/create', { name, identifier, geo, orgId }).assetId as string
    })
    for (const { assets: places, status, ...project } of PROJECTS) {
      const { projectId } = run('projects/create', { ...project, orgId })
      for (const place of places)
        run('projects/assets/add', { projectId, assetId: assets[place], orgId })
      if (status) run('projects/status/update', { projectId, status })
    }
  })
}
