/*
 * Makes file records for pictures and ties them to the records or requirements they belong to. The
 * functions that `samplePhotos` returns share one rigger's context, who thereby counts as the
 * uploader. `ask` has to run before `take` and `judge`, because those two read a task's
 * requirements back from the store.
 */
import { pushId } from '../../data/push-id'
import {
  addRecord,
  type Context,
  isBranch,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  pathTo,
  type SampleCompany,
  setFields,
} from '../../model'
import { PHOTO_SIZE } from '../../storage/sample-photo'
import { describePicture, SAMPLES } from '../files/content'
import { folderOf } from '../requirements/add-file'
import type { Asked, PlannedTask } from './planned-work'

/** The record of a photo that is drawn when somebody first looks at it. */
function addSamplePhoto(context: Context, fields: { name: string; path: string }) {
  // Chosen up front because the picture's description and the record itself both need the same id.
  const id = pushId()
  const photo = {
    ...fields,
    bucket: SAMPLES,
    mimeType: 'image/jpeg',
    s3Status: 'available',
    uploadedBy: linkTo('users', context.uid),
    uploadedOn: Date.now(),
    ...describePicture(id, PHOTO_SIZE),
  }
  return addRecord(context, 'file-metadata', photo, { id })
}

/** Gives a record its picture. */
export function addPicture(context: Context, record: Link, name: string) {
  const id = addSamplePhoto(context, { name: `${name}.jpg`, path: pathTo(record) })
  const file = linkTo('file-metadata', id)
  // The link is kept on both sides: the file names its record, and the record names the file.
  setFields(context, file, { attachable: record })
  setFields(context, record, { avatar: file })
}

/** What tasks ask photos for, and the photos that a rigger took. */
export function samplePhotos({ as, run, find }: SampleCompany) {
  const rigger = as('user')
  const { store } = rigger

  const add = (requirement: Link, number: number) => {
    const fileId = addSamplePhoto(rigger, {
      name: `${store.read(`${pathTo(requirement)}/name`)} ${number}.jpg`,
      path: `${folderOf(store, requirement)}/${pushId()}/${pushId()}`,
    })
    // Turns the collection into the route's first part: `file-requirements` gives `requirements`,
    // and `asset-file-requirements` gives `asset-requirements`.
    const sort = requirement.collection.replace('file-', '')
    run(`${sort}/files/add-file`, { requirementId: requirement.id, fileId }, 'user')
  }
  const fill = (requirement: Link, count: number) => {
    // Numbers start at 1 and end up in the file names; a count of 0 or NaN adds nothing.
    for (let number = 1; number <= count; number++) add(requirement, number)
  }
  const requirementsOf = (task: Link) =>
    linksIn(
      store,
      task,
      task.collection === 'tasks' ? 'file-requirements' : 'asset-file-requirements',
    )

  return {
    ask: (
      taskId: string,
      { least = 1, most = 1, isEnforced, taken = 0, form, ...asked }: Asked,
      isTemplate: boolean,
    ) => {
      const templateOptions = { addToExisting: isTemplate }
      // A form has no photo counts, so `least`, `most`, `isEnforced` and `taken` are dropped here.
      if (form) {
        const formId = find('forms', form)
        run('form-requirements/create', { ...asked, taskId, formId, templateOptions })
        return
      }
      const { requirementId = '' } = run('requirements/create', {
        ...asked,
        taskId,
        minimumFileCount: least,
        maximumFileCount: most,
        countIsEnforced: isEnforced,
        templateOptions,
      })
      fill(linkTo('file-requirements', requirementId), taken)
    },

    /** The least that an asset's task asks for. */
    take: (taskId: string) => {
      for (const requirement of requirementsOf(linkTo('asset-tasks', taskId)))
        fill(requirement, Number(store.read(`${pathTo(requirement)}/minimumFileCount`)))
    },

    /** As the task is handed in, so is what it asks for. */
    judge: (task: Link, status: PlannedTask['status']) => {
      // Requirements of a task with another status, a rejected one included, keep the status they
      // have.
      if (status !== 'submitted' && status !== 'approved') return
      for (const requirement of requirementsOf(task)) {
        const set = (next: string) =>
          run(
            `${requirement.collection}/status/update`,
            { requirementId: requirement.id, status: next },
            'power_user',
          )
        // An approved requirement passes through this status as well, before its files and then
        // the requirement itself are approved.
        set('submitted')
        if (status === 'submitted') continue
        for (const slot of linksIn(store, requirement, 'files', 'file-fulfillments')) {
          const asset = linkIn(store.read(pathTo(slot)), 'currentFileAsset')
          // Passes over a slot that links to no file, or to one whose record is not there.
          if (asset && isBranch(store.read(pathTo(asset))))
            run(
              'file-assets/status/update',
              { fileAssetId: asset.id, status: 'approved' },
              'power_user',
            )
        }
        set('approved')
      }
    },
  }
}
