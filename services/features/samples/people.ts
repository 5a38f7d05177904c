/*
 * Fills the sample organization with people and teams through the same store and routes for each
 * entry. Colleagues get a user record, a membership and times of last use, while contacts get a
 * personnel record alone. The map from name to profile id links the two halves: it starts with
 * those who can sign in, the colleague loop completes it, and the teams look their members up in
 * it, so they have to come last.
 */
import { pushId } from '../../data/push-id'
import type { Role, SampleCompany } from '../../model'
import { addMember } from '../members'
import { userRecords } from '../users'

const MINUTE = 60_000

/** Members beside those who can sign in, with the minutes since they last used the app. */
const COLLEAGUES: [name: string, job: string, minutes: number, role?: Role][] = [
  ['Amara Diallo', 'Rope access technician', 1],
  ['Anders Lindholm', 'Crane operator', 95],
  ['Beatriz Moreno', 'Safety officer', 2, 'admin'],
  ['Callum Reid', 'Rigger', 12],
  ['Chen Yu', 'Radio engineer', 3],
  ['Davide Ferrari', 'Fibre splicer', 40],
  ['Elif Aydin', 'Site supervisor', 4, 'power_user'],
  ['Fionnuala Byrne', 'Scheduler', 1, 'power_user'],
  ['Gareth Prosser', 'Foreman, north', 7],
  ['Hana Kovář', 'Structural engineer', 180],
  ['Isaac Mensah', 'Apprentice', 2],
  ['Karolina Wiśniewska-Kowalczyk', 'Power systems technician', 600],
  ['Liam O’Rourke', 'Driver', 25],
  ['Mateo Silva', 'Rigger', 3 * 24 * 60],
  ['Nadia Haddad', 'Drone pilot', 4],
  ['Oskar Nyström', 'Foreman, coast', 55],
  ['Ruth Adler', 'Accounts', 8 * 24 * 60],
  ['Sana Malik', 'Permit coordinator', 2],
  ['Tunde Bakare', 'Antenna technician', 15],
]

/**
 * Name, role and phone. They get no user record and do not enter the name map, so a team cannot
 * list them.
 */
const CONTACTS = [
  ['Marguerite Lowe', 'Landowner, Scar Top', '+44 1756 496 0112'],
  ['Dilwyn Pugh', 'County highways office', '+44 1524 496 0187'],
  ['Aiko Tanabe', 'Antenna supplier', '+44 113 496 0145'],
  ['Hollin Crane Hire, office', 'Supplier', '+44 1282 496 0133'],
  ['Pavel Horák', 'Grid operator, duty desk', '+44 161 496 0170'],
  ['Wren Ackroyd', 'Warden, Lower Moss reserve', '+44 1729 496 0158'],
  ['Yusuf Demir', 'Owner’s representative', '+44 1539 496 0121'],
]

/**
 * Everything except `teams` goes unchanged into `team-types/create`, so a field added here reaches
 * that call too.
 */
interface SampleTeamType {
  name: string
  namePlural: string
  description?: string
  /** The members of each team. */
  teams: Record<string, string[]>
}

/** Of those who can sign in, too. */
const SIGN_INS: Record<string, Role> = {
  'Tomas Berg': 'admin',
  'Priya Nair': 'power_user',
  'Jonah Whitfield': 'user',
}
const EVERYWHERE = Object.keys(SIGN_INS)

/**
 * Members are matched by their exact full name, accents and curly apostrophes included. A name
 * missing from the map raises no error here, but puts undefined into the list of members to add.
 */
const TEAM_TYPES: SampleTeamType[] = [
  {
    name: 'Crew',
    namePlural: 'Crews',
    description: 'Goes out together, with one van and one foreman.',
    teams: {
      'North crew': [
        ...EVERYWHERE,
        'Gareth Prosser',
        'Amara Diallo',
        'Callum Reid',
        'Isaac Mensah',
      ],
      'Coast crew': [
        ...EVERYWHERE,
        'Oskar Nyström',
        'Mateo Silva',
        'Tunde Bakare',
        'Liam O’Rourke',
      ],
    },
  },
  {
    name: 'Inspection team',
    namePlural: 'Inspection teams',
    teams: {
      'Height safety': [...EVERYWHERE, 'Beatriz Moreno', 'Amara Diallo'],
      'Structures and power': ['Hana Kovář', 'Karolina Wiśniewska-Kowalczyk', 'Nadia Haddad'],
    },
  },
  {
    name: 'Desk',
    namePlural: 'Desks',
    teams: { 'Permits and planning': ['Sana Malik', 'Fionnuala Byrne', 'Elif Aydin'] },
  },
]

/** Some thirty people, and the teams that they work in. */
export function addPeople({ as, run, orgId, profileOf }: SampleCompany) {
  const { store } = as()
  const now = Date.now()
  const profiles = new Map(EVERYWHERE.map((name) => [name, profileOf(SIGN_INS[name] as Role)]))
  for (const [name, job, minutes, role = 'user'] of COLLEAGUES) {
    const uid = pushId()
    // The first word is the first name and the rest the last name. The email uses the first name
    // alone, so colleagues need different first names to get different addresses.
    const [firstName = '', ...others] = name.split(' ')
    const email = `${firstName.toLowerCase()}@calder-valley.example`
    store.write(userRecords(uid, { firstName, lastName: others.join(' '), email }))
    const profile = addMember(store, orgId, uid, role)
    // This `role` is the job title; the access role went to `addMember` above.
    run('personnel/update', { id: profile, role: job })
    const lastOnline = now - minutes * MINUTE
    // Under an hour counts as seen right now: 55 minutes gives `now`, while 95 minutes gives the
    // same moment as `lastOnline`.
    const lastSeen = minutes < 60 ? now : lastOnline
    store.write(
      [uid, profile].flatMap((id) => [
        [`personnel/${id}/lastOnline`, lastOnline] as const,
        [`personnel/${id}/lastSeen`, lastSeen] as const,
      ]),
    )
    profiles.set(name, profile)
  }
  for (const [name, role, phone] of CONTACTS) run('personnel/create', { name, role, phone, orgId })

  for (const { teams, ...type } of TEAM_TYPES) {
    // The type comes first because each of its teams is created with this id.
    const { id } = run('team-types/create', { ...type, orgId })
    for (const [name, members] of Object.entries(teams)) {
      const { id: teamId } = run('teams/create', { name, type: id, orgId })
      const add = members.map((member) => profiles.get(member))
      run('teams/members/update', { data: { teamId, add } })
    }
  }
}
