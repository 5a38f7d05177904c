import type { Store } from '../data/store'
import { type Branch, isBranch } from '../data/value'
import type { Context, Feature, Field } from '../model/feature'
import { readId } from '../model/input'
import { linkIn, linksIn, linkTo } from '../model/links'
import { isMember, lockable, mayInOrg, mayInProject, orgOf, roleIn } from '../model/permissions'
import { demand, showLinked } from '../model/records'
import { denied, invalid } from '../model/service-error'
import { profileIn } from './members'
import { accessCommands, setMember } from './private-access'
import { CAMERA_FIELDS, ORGANIZATION } from './shared-fields'

const PRIVATE_LIST = 'private-projects'
const SETTABLE = ['pending', 'in_progress', 'complete', 'cancelled']

const STATUS_FIELDS: Record<string, Field> = {
  status: { type: 'text', start: 'pending', isFixed: true },
  completedOn: { type: 'number', isFixed: true },
  completedBy: { type: 'text', isFixed: true },
  cancelledOn: { type: 'number', isFixed: true },
  cancelledBy: { type: 'text', isFixed: true },
}

/** Private projects show themselves to their members and to those who manage their access. */
const maySee = (context: Context, project: Branch, id: string) =>
  project.isPrivate
    ? roleIn(context.store, 'projects', id, context.uid) !== null ||
      mayInOrg(context, orgOf(project), 'project_access_edit_admin')
    : isMember(context, orgOf(project))

/** The statuses that the caller may set in a project. */
const settableIn = (context: Context, project: string) =>
  mayInProject(context, project, 'project_data_edit') ? SETTABLE : []

const projectOf = (record: Branch) => linkIn(record, 'project')?.id ?? ''
const assetsIn = (store: Store, project: string) =>
  linksIn(store, linkTo('projects', project), 'asset-projects')

/** Everything is shown by default; the client tells what was switched off. */
const byStatus = (record: Branch, option: unknown) =>
  !isBranch(option) || option[String(record.status ?? 'pending')] !== false

const assetOf = (store: Store, record: Branch) => {
  const asset = store.read(`assets/${linkIn(record, 'asset')?.id}`)
  return isBranch(asset) ? { ...asset, name: asset.name || asset.identifier || '' } : record
}

export const projects: Feature = {
  collections: [
    {
      name: 'projects',
      idName: 'projectId',
      statuses: SETTABLE,
      fields: {
        name: { type: 'text', required: true },
        description: { type: 'text' },
        isPrivate: { type: 'boolean', start: false, isLasting: true },
        locationOrientation: { type: 'text', start: 'many' },
        organization: ORGANIZATION,
        ...STATUS_FIELDS,
        ...CAMERA_FIELDS,
      },
      belongsTo: [{ link: 'organization', list: 'projects' }],
      rights: {
        read: maySee,
        create: (context, project) => isMember(context, orgOf(project)),
        update: (context, _project, id) => mayInProject(context, id, 'project_data_edit'),
        delete: (context, project, id) =>
          mayInProject(context, id, lockable('project_data_delete', project)),
      },
      // Without a first member nobody could open a private project.
      afterCreate: ({ store, uid }, id) => {
        const project = store.read(`projects/${id}`)
        const profile = profileIn(store, orgOf(project), uid)
        if (isBranch(project) && project.isPrivate && profile)
          setMember(
            store,
            linkTo('projects', id),
            PRIVATE_LIST,
            linkTo('personnel', profile),
            'owner',
          )
      },
      view: (context, _project, id) => ({
        validStatuses: settableIn(context, id),
        metrics: { asset: { assetProjectCount: assetsIn(context.store, id).length } },
      }),
    },
    {
      name: 'asset-projects',
      idName: 'projectId',
      statuses: SETTABLE,
      fields: {
        asset: { type: 'link', to: 'assets', isFixed: true },
        project: { type: 'link', to: 'projects', isFixed: true },
        org: { type: 'text', isFixed: true },
        ...STATUS_FIELDS,
      },
      belongsTo: [
        { link: 'project', list: 'asset-projects', channel: 'assets' },
        { link: 'asset', list: 'asset-projects', channel: 'projects' },
      ],
      rights: {
        read: (context, record) => {
          const project = context.store.read(`projects/${projectOf(record)}`)
          return isBranch(project) && maySee(context, project, projectOf(record))
        },
        create: () => false,
        update: (context, record) => mayInProject(context, projectOf(record), 'project_data_edit'),
        delete: (context, record) => {
          const project = context.store.read(`projects/${projectOf(record)}`)
          const permission = lockable('project_assets_delete', record, project)
          return mayInProject(context, projectOf(record), permission)
        },
      },
      view: (context, record, id) => {
        const { name, identifier } = assetOf(context.store, record)
        return {
          name,
          shortName: name,
          identifier,
          asset: showLinked(context, record, 'asset'),
          project: showLinked(context, record, 'project'),
          metrics: context.store.read(`asset-projects-metrics/${id}/data`) ?? undefined,
          validStatuses: settableIn(context, projectOf(record)),
        }
      },
    },
  ],

  lists: [
    {
      path: 'organizations/:parent/projects',
      entries: ({ store }, parent) => linksIn(store, linkTo('organizations', parent), 'projects'),
      filters: { status: byStatus },
    },
    {
      path: 'projects/:parent/assets',
      entries: ({ store }, parent) => assetsIn(store, parent),
      named: assetOf,
      searched: ['name', 'identifier'],
      filters: {
        status: byStatus,
        isArchived: (record, option) => option === true || record.isArchived !== true,
      },
    },
    {
      path: 'assets/:parent/projects',
      entries: ({ store }, parent) => linksIn(store, linkTo('assets', parent), 'asset-projects'),
      named: (store, record) => store.read(`projects/${projectOf(record)}`) as Branch,
      filters: { status: byStatus },
    },
  ],

  commands: {
    ...accessCommands({
      collection: 'projects',
      idName: 'project',
      list: PRIVATE_LIST,
      mayEdit: (context, id) =>
        mayInOrg(
          context,
          orgOf(context.store.read(`projects/${id}`)),
          'project_access_edit_admin',
        ) || mayInProject(context, id, 'project_access_edit'),
    }),

    'projects/assets/add': (context, input) => {
      const { store, uid } = context
      const [asset, project] = [readId(input.assetId), readId(input.projectId)]
      const record = demand(context, linkTo('projects', project), 'read')
      const permission = lockable('project_assets_create', record)
      if (!mayInProject(context, project, permission)) throw denied()
      const org = orgOf(record)
      if (orgOf(demand(context, linkTo('assets', asset), 'read')) !== org)
        throw invalid('An asset joins projects of its own organization only.')
      const id = asset + project
      if (store.read(`asset-projects/${id}`)) return { assetProjectId: id }
      const now = Date.now()
      store.write([
        [
          `asset-projects/${id}`,
          {
            asset: linkTo('assets', asset),
            project: linkTo('projects', project),
            org,
            status: 'pending',
            createdBy: linkTo('users', uid),
            dateCreated: now,
            lastUpdated: now,
          },
        ],
      ])
      return { assetProjectId: id }
    },
  },
}
