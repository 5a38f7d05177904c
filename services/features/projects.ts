/*
 * Keeps projects and the joins that put assets into them, each join being a record with a status
 * of its own. The lists on either side walk these joins, and a project's asset count is their
 * number. Callers make a join through the add command, since nobody has the right to create one
 * directly; the hooks of the new record then copy tasks and tell the organization's lists. The
 * sample projects go through the same commands, so each must exist before assets, people, teams or
 * a status can be given to it.
 */
import type { Store } from '../data/store'
import {
  addRecord,
  type Branch,
  type Collection,
  channelPath,
  demand,
  demandPermission,
  doer,
  type Feature,
  inOrg,
  invalid,
  isBranch,
  linkIn,
  linksIn,
  linkTo,
  members,
  nobody,
  orgOf,
  type Role,
  readId,
  type SampleCompany,
  seesAll,
  setFields,
  showLinked,
} from '../model'
import { CAMERA_FIELDS, ORGANIZATION } from './shared/fields'
import { assetOf, channelsOfJoins, joinsOf, nameOfJoin, projectOf } from './shared/joined-assets'
import { readMetrics } from './shared/status-figures'
import { tagsOf } from './shared/tag-links'
import { copyTemplate } from './shared/template-tasks'

const EDIT = 'project_data_edit'

/**
 * Shared by projects and joins. No caller may ask for `has_rejections`: it is reached by code that
 * sets the field itself, as `addProjects` does.
 */
const STATUSES: Collection['statuses'] = {
  pending: { by: EDIT },
  in_progress: { by: EDIT },
  has_rejections: { by: nobody },
  complete: { by: EDIT, marks: ['completed'] },
  cancelled: { by: EDIT, marks: ['cancelled'] },
}

const assetsIn = (store: Store, project: string) => joinsOf(store, linkTo('projects', project))

/** Everything is shown by default; the client tells what was switched off. */
const byStatus = (record: Branch, option: unknown) =>
  !isBranch(option) || option[String(record.status ?? 'pending')] !== false

/** Projects and assets show how many they have of each other. */
const tellCounts = (store: Store, record: Branch | null) => {
  // A join that comes or goes changes a number on both sides, so both lists of the organization
  // are touched.
  for (const list of ['projects', 'assets']) store.touch(channelPath(inOrg(orgOf(record)), list))
}

export const projects: Feature = {
  collections: [
    {
      name: 'projects',
      idName: 'projectId',
      fields: {
        name: { type: 'text', required: true },
        description: { type: 'prose' },
        locationOrientation: { type: 'text', among: ['none', 'single', 'many'], start: 'many' },
        organization: ORGANIZATION,
        ...CAMERA_FIELDS,
      },
      partOf: 'organization',
      privacy: { access: 'project_access_edit', idName: 'project' },
      rights: { create: members, update: EDIT, delete: 'project_data_delete' },
      statuses: STATUSES,
      belongsTo: [{ link: 'organization', list: 'projects' }],
      // A project's name is shown wherever it is joined to an asset. Without these channels,
      // whoever looks at a join or at an asset's projects would not hear of a new name.
      channels: (store, id) => channelsOfJoins(store, linkTo('projects', id)),
      told: {
        messages: 'projects',
        properties: { name: 'name', description: 'description' },
      },
      // Counts every join of the project, without asking which of the assets the caller may see.
      view: ({ store }, _project, id) => ({
        metrics: { asset: { assetProjectCount: assetsIn(store, id).length } },
      }),
    },
    {
      name: 'asset-projects',
      idName: 'projectId',
      fields: {
        asset: { type: 'link', to: 'assets', isFixed: true },
        project: { type: 'link', to: 'projects', isFixed: true },
        org: { type: 'id', to: 'organizations', isFixed: true },
      },
      partOf: 'project',
      rights: {
        create: nobody,
        update: EDIT,
        // Its tasks go with it.
        delete: (context, _join, id) =>
          seesAll(context, linksIn(context.store, linkTo('asset-projects', id), 'asset-tasks')) &&
          'project_assets_delete',
      },
      statuses: STATUSES,
      belongsTo: [
        { link: 'project', list: 'asset-projects', channel: 'assets' },
        { link: 'asset', list: 'asset-projects', channel: 'projects' },
      ],
      // A join has no name field; it goes by the name of its asset.
      nameOf: (store, record) => assetOf(store, record).name,
      told: {
        messages: 'projects',
        child: 'projects.child.assetProject.label',
        creation: (context, record) => ({
          type: 'add_to',
          msg: 'projects.add.to.message',
          data: {
            asset: assetOf(context.store, record).name,
            project: projectOf(context.store, record).name,
            addedBy: doer(context),
          },
        }),
      },
      afterCreate: (context, id, { copyTasks, projectId }) => {
        // Nothing but a real `true` copies the tasks; 1 or 'true' does not. As this runs for a new
        // join alone, adding the same asset again can't double its tasks.
        if (copyTasks === true) copyTemplate(context, id, readId(projectId))
      },
      afterChange: (store, _id, before, after) => {
        // With both states present the join was merely changed and the counts stand. Otherwise it
        // has just come or gone, and the state that exists tells the organization.
        if (!before || !after) tellCounts(store, before ?? after)
      },
      afterSight: tellCounts,
      // `shortName` is the asset's own name, while `name` is the one built for the join. A join
      // without an asset link gets an empty list of tags.
      view: (context, record, id) => {
        const { name: shortName, identifier } = assetOf(context.store, record)
        const asset = linkIn(record, 'asset')
        return {
          tags: asset ? tagsOf(context.store, asset) : [],
          name: nameOfJoin(context.store, record),
          shortName,
          identifier,
          asset: showLinked(context, record, 'asset'),
          project: showLinked(context, record, 'project'),
          metrics: readMetrics(context.store, 'asset-projects', id),
        }
      },
    },
  ],

  lists: [
    { path: 'organizations/:parent/projects', filters: { status: byStatus } },
    {
      path: 'projects/:parent/assets',
      // The entries are joins, so their ids are those of `asset-projects`; `named` leads from each
      // to its asset, whose name and identifier are searched.
      entries: ({ store }, parent) => assetsIn(store, parent),
      named: assetOf,
      searched: ['name', 'identifier'],
      filters: {
        status: byStatus,
        // Archived entries pass only if the option is exactly `true`. A record without the field
        // counts as not archived.
        isArchived: (record, option) => option === true || record.isArchived !== true,
      },
    },
    {
      path: 'assets/:parent/projects',
      // The same joins seen from the other side, each named by its project.
      entries: ({ store }, parent) => joinsOf(store, linkTo('assets', parent)),
      named: projectOf,
      filters: { status: byStatus },
    },
  ],

  commands: {
    'projects/assets/add': (context, input) => {
      const { store } = context
      const asset = linkTo('assets', readId(input.assetId))
      const project = linkTo('projects', readId(input.projectId))
      // The project must be readable before its organization is used for the comparison below, and
      // the right to add is asked for in this project, not in the organization at large.
      const org = orgOf(demand(context, project, 'read'))
      demandPermission(context, 'project_assets_create', project)
      if (orgOf(demand(context, asset, 'read')) !== org)
        throw invalid('An asset joins projects of its own organization only.')
      // Asset 'a1' and project 'p1' give 'a1p1', so a pair can have one join at most, and its path
      // can be worked out from the two ids.
      const id = asset.id + project.id
      // An existing join is left as it is and its id is returned, so the command can be repeated.
      // The whole input goes along because `afterCreate` reads `copyTasks` and `projectId` from
      // it.
      if (!store.read(`asset-projects/${id}`))
        addRecord(context, 'asset-projects', { asset, project, org }, { id, input })
      return { assetProjectId: id }
    },
  },

  samples: addProjects,
}

/**
 * Assets and teams are given by name and people by their role in the company; `addProjects` turns
 * them into ids.
 */
interface SampleProject {
  name: string
  description?: string
  /**
   * Left out, the project keeps the status it was created with.
   */
  status?: string
  isPrivate?: boolean
  assets?: string[]
  /** Who has access besides the one who made it, by their roles there. */
  people?: [member: Role, role: Role][]
  /**
   * The role is the one that the whole team gets in this project.
   */
  teams?: [name: string, role: Role][]
}

/**
 * Names of assets and teams must match those of the other samples, which have to be there first.
 * The tests look up 'Mast strengthening 2026' by its name.
 */
const PROJECTS: SampleProject[] = [
  {
    name: 'Mast strengthening 2026',
    description: 'New bracing and guy wires before the winter storms.',
    status: 'in_progress',
    assets: ['Scar Top mast', 'Ribblehead repeater', 'Bowland Knotts mast'],
  },
  {
    name: 'Yearly height inspection',
    status: 'in_progress',
    assets: [
      'Scar Top mast',
      'Ribblehead repeater',
      'Settle exchange roof',
      'Bowland Knotts mast',
      'Ingleton water tower',
      'Sedbergh school roof',
    ],
  },
  {
    name: 'Cabinet replacement, Wensleydale',
    assets: ['Hawes cabinet 3', 'Hawes cabinet 10', 'Kirkby Lonsdale'],
  },
  {
    name: 'Coast lights to LED',
    description: 'Smith & Sons deliver the lamps; we mount and photograph them.',
    status: 'in_progress',
    assets: ['Heysham harbour light', 'Morecambe pier pole', 'Grange promenade pole'],
  },
  { name: 'Flood repair, Lune valley', status: 'complete', assets: ['Kirkby Lonsdale'] },
  {
    name: 'Rooftop antenna survey',
    status: 'has_rejections',
    assets: ['Settle exchange roof', 'Ingleton water tower', 'Sedbergh school roof'],
  },
  {
    name: 'Power supply back-up batteries',
    assets: ['Ribblehead repeater', 'Bowland Knotts mast', 'Hawes cabinet 3', 'Hawes cabinet 10'],
  },
  { name: 'Site 2 access road', assets: ['Scar Top mast'] },
  { name: 'Site 10 access road', assets: ['Bowland Knotts mast'] },
  { name: 'Heysham quay cabling', status: 'cancelled', assets: ['Heysham harbour light'] },
  {
    name: 'Tender for the southern dales',
    description: 'Only for those who write the offer.',
    isPrivate: true,
  },
  {
    name: 'Near miss at Morecambe pier',
    description: 'What happened on the pole, and what has to change before anyone climbs again.',
    isPrivate: true,
    assets: ['Morecambe pier pole'],
    people: [
      ['admin', 'admin'],
      ['user', 'user'],
    ],
    teams: [
      ['Coast crew', 'user'],
      ['Height safety', 'power_user'],
    ],
  },
  {
    name: 'Joint programme with the county highways office for the renewal of all roadside cabinets between Settle and Hawes',
    assets: ['Settle exchange roof', 'Hawes cabinet 3', 'Hawes cabinet 10'],
  },
]

function addProjects({ as, run, orgId, find, profileOf }: SampleCompany) {
  // What is not picked out here (name, description, privacy) goes into the create command as it
  // stands.
  for (const { assets = [], status, people = [], teams = [], ...project } of PROJECTS) {
    const { projectId = '' } = run('projects/create', { ...project, orgId })
    // `copyTasks` is not given, so these joins start without copies of template tasks.
    for (const name of assets)
      run('projects/assets/add', { projectId, assetId: find('assets', name) })
    for (const [member, role] of people) {
      // In ['admin', 'user'] the first would pick the member to let in and the second the role
      // that this member gets in the project.
      const targetProfile = profileOf(member)
      run('projects/members/change-person', { project: projectId, targetProfile, role })
    }
    for (const [name, role] of teams) {
      const targetTeam = find('teams', name)
      run('projects/members/change-team', { project: projectId, targetTeam, role })
    }
    // What the server alone says of a project, no command asks for.
    if (status === 'has_rejections') setFields(as(), linkTo('projects', projectId), { status })
    else if (status) run('projects/status/update', { projectId, status })
  }
}
