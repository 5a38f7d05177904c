/*
 * Joins the collections, lists, routes and commands around requirements into one feature. The
 * lists defined here are read under a task or a requirement by following stored links, while the
 * commands hand the input of the queue to shared functions that create, change or set a status.
 * Requirements for a project's tasks and for an asset's tasks run through the same helpers, told
 * apart by collection name and the prefix asset-.
 */
import {
  type Command,
  changeRecord,
  changeStatus,
  collectionOf,
  createRecord,
  demand,
  demandPermission,
  type Feature,
  type List,
  type ListEntry,
  linksIn,
  linkTo,
  nobody,
  readId,
} from '../../model'
import { ORGANIZATION } from '../shared/fields'
import { spreadRequirement } from '../shared/template-requirements'
import { fileCommands } from './add-file'
import { fileRequirements } from './file-requirements'
import { formReport } from './form-report'
import { formRequirements, formRoutes } from './form-requirements'
import { fileAssets, fulfillments } from './fulfillments'

const SORTS = ['file-requirements', 'form-requirements']

/** The requirements of a task, with the files before the forms. */
const ofTask = (task: string, tasks: string, prefix = ''): List => ({
  path: `${task}/:parent/requirements`,
  // With the prefix asset- this reads the links to asset-file-requirements and then those to
  // asset-form-requirements. The order of SORTS is the order of the entries.
  entries: ({ store }, parent): ListEntry[] =>
    SORTS.flatMap((sort) => linksIn(store, linkTo(tasks, parent), prefix + sort)),
  searched: ['name', 'description'],
})

const filesOf = (collection: string): List => ({
  path: `${collection}/:parent/files`,
  entries: ({ store }, parent) =>
    linksIn(store, linkTo(collection, parent), 'files', 'file-fulfillments'),
  // A place without a number counts as 0 and so comes before number 1.
  sortedBy: ({ ord }) => Number(ord ?? 0),
})

/** The queue names file requirements by their task alone. */
const queued = (name: string, collection: string): Record<string, Command> => ({
  [`${name}/create`]: (context, input) => ({
    requirementId: createRecord(context, collectionOf(context, collection), input),
  }),
  [`${name}/update`]: (context, input) =>
    changeRecord(context, collectionOf(context, collection), readId(input.id), input),
  // The id comes as requirementId here, but as id in the update above.
  [`${name}/status/update`]: (context, input) =>
    changeStatus(context, collectionOf(context, collection), readId(input.requirementId), input),
})

/** What tasks ask for, and what was handed in for it. */
export const requirements: Feature = {
  collections: [
    {
      name: 'requirement-types',
      fields: {
        name: { type: 'text', required: true },
        namePlural: { type: 'text', required: true },
        description: { type: 'prose' },
        organization: ORGANIZATION,
      },
      partOf: 'organization',
      rights: { create: nobody, update: nobody, delete: nobody },
      belongsTo: [{ link: 'organization', list: 'requirement-types' }],
    },
    ...fileRequirements,
    ...formRequirements,
    fulfillments,
    fileAssets,
  ],
  lists: [
    ofTask('project-tasks', 'tasks'),
    ofTask('template-tasks', 'tasks'),
    ofTask('asset-tasks', 'asset-tasks', 'asset-'),
    ...['file-requirements', 'asset-file-requirements'].map(filesOf),
    formReport,
  ],
  routes: formRoutes,
  commands: {
    ...fileCommands,
    ...queued('requirements', 'file-requirements'),
    ...queued('asset-requirements', 'asset-file-requirements'),
    'requirements/files/update-file-asset-status': (context, input) =>
      changeStatus(context, collectionOf(context, 'file-assets'), readId(input.fileAssetId), input),
    'project/assets/requirements/propagate': (context, { requirementId, requirementType }) => {
      // Whatever is not form counts as file, a missing type included.
      const collection = requirementType === 'form' ? 'form-requirements' : 'file-requirements'
      const requirement = linkTo(collection, readId(requirementId))
      demand(context, requirement, 'update')
      // Both demands come before the spread, so a member who is refused leaves no copies behind.
      demandPermission(context, 'template_task_requirements_create', requirement)
      spreadRequirement(context, requirement)
    },
  },
}
