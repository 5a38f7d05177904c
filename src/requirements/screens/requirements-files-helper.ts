/*
 * Offers the menu for a single file of a requirement and carries out its two actions, download and
 * delete. `showFileMenu` builds the entries and gives each the permission it needs, which for
 * deletion is worked out by `getDeletePermission`. Choosing to delete asks for confirmation first,
 * and the fulfillment is removed only after a yes. A failed download is logged, and a failed
 * removal is shown in a toast.
 */
import type { RoleData } from '~/auth/permissions/role-data'
import { menuEntry, showRecordMenu, whenLocked } from '~/core-components/overlays/context-menu'
import { getDeletionMessage } from '~/core-utilities/failures'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { confirmFileDeletion } from '~/files/uploads/refused-upload-menu'
import { type Services, withServices } from '~/platform/services'
import { isWorkLocked } from '~/projects/locks'
import { getRequirementFileName } from '~/requirements/file-name'
import type { FileRequirement, FulfillmentRecord } from '~/requirements/requirement-record'
import { getTaskCollection } from '~/tasks/names'
import { getFilesPermission } from '~/tasks/task-permissions'
import type { TaskType } from '~/tasks/task-type'

interface FileMenuContext {
  taskType: TaskType
  requirement?: Partial<Pick<FileRequirement, 'name' | 'status'>> | null
  /** Empty until it is known. */
  roleData?: RoleData | null
}

/** The more a file has been through, the fewer may delete it. */
export function getDeletePermission(
  { taskType, requirement, roleData }: FileMenuContext,
  { currentFileAsset }: FulfillmentRecord,
) {
  const { status, isArchived } = currentFileAsset ?? {}
  const isApproved = requirement?.status === 'approved' || status === 'approved'
  // Archived outranks approved, and approval of either the requirement or the file counts. In an
  // approved requirement an archived file gives `archived` and a submitted one gives `approval`;
  // the word then becomes part of the permission's name, as in `fulfillment_approval_delete`.
  const standing =
    isArchived || status === 'archived' ? 'archived' : isApproved ? 'approval' : 'submission'
  const isLocked = isWorkLocked(taskType, roleData, requirement?.status, status)
  return whenLocked(isLocked, `fulfillment_${standing}_delete`)
}

const SERVICES = [
  '$ngRedux',
  '$popup',
  '$toast',
  '$download',
  'FileDomain',
  'FileFulfillmentDomain',
] as const

/** What can be done with one file of a requirement. */
export class RequirementsFilesHelper {
  constructor(private readonly services: Pick<Services, (typeof SERVICES)[number]>) {}

  showFileMenu(context: FileMenuContext, fulfillment: FulfillmentRecord) {
    const { taskType, requirement } = context
    // The task is named by one of two fields, and `aTk` is tried first. With neither, or without a
    // requirement, no menu opens, since the task is its target.
    const taskId = fulfillment.aTk || fulfillment.tsk
    if (!taskId || !requirement) return
    const target = { id: taskId, collection: getTaskCollection(taskType) }
    const entries = [
      ...menuEntry(
        'fulfillments.files.context.download.file.label',
        () => this.downloadFile(context, fulfillment),
        getFilesPermission(taskType),
      ),
      ...menuEntry(
        'fulfillments.files.context.delete.fulfillment.label',
        fulfillment.currentFileAsset && (() => this.deleteFulfillment(context, fulfillment)),
        getDeletePermission(context, fulfillment),
        { important: true },
      ),
    ]
    this.services.$ngRedux.dispatch(
      showRecordMenu(
        { titleMessageId: 'fulfillments.files.selected.context.title' },
        target,
        entries,
      ),
    )
  }

  async downloadFile({ requirement }: FileMenuContext, { currentFileAsset }: FulfillmentRecord) {
    const file = currentFileAsset?.file
    // Thrown outside the `try`, so a missing file rejects to the caller, whereas a failure to get
    // the address or to download is only logged.
    if (!file) throw new Error('no file')
    const { FileDomain, $download } = this.services
    try {
      const url = await FileDomain.getUrl(file.id)
      await $download.promptDownload(url as string, getRequirementFileName(requirement, file))
    } catch (error) {
      console.warn('downloadFile', error)
    }
  }

  async deleteFulfillment(context: FileMenuContext, fulfillment: FulfillmentRecord) {
    const { $popup } = this.services
    // Approval of the fulfillment or of its current file is enough to bring the sterner question
    // with the countdown.
    const isApproved = [fulfillment.status, fulfillment.currentFileAsset?.status].includes(
      'approved',
    )
    const isSure = isApproved
      ? await $popup.countdownConfirm({
          title: 'Delete Approved File',
          template:
            'This file has already been approved. Are you really sure you want to delete this file?',
        })
      : await confirmFileDeletion($popup)
    if (isSure) await this.performDeleteFulfillment(context, fulfillment)
  }

  private async performDeleteFulfillment(
    { requirement }: FileMenuContext,
    { id, ord }: FulfillmentRecord,
  ) {
    const { FileFulfillmentDomain, $toast } = this.services
    try {
      await FileFulfillmentDomain.$remove(id)
    } catch (error) {
      // Names the file in the message: `Reading` with an `ord` of 3 gives "Reading 3". An empty
      // part is left out, and if both are empty the label is "this".
      const label = [requirement?.name, ord].filter(Boolean).join(' ') || 'this'
      $toast.showI18nMessage({
        messageId: getDeletionMessage(error),
        messageParams: { label },
        type: TOAST_TYPES.error,
      })
    }
  }
}

/**
 * The names in `SERVICES` also type the helper's constructor, so a service it newly needs is added
 * to that list alone.
 */
export const buildRequirementsFilesHelper = withServices(
  SERVICES,
  (services) => new RequirementsFilesHelper(services),
)

declare module '~/platform/services' {
  interface Services {
    requirementsFilesHelper: RequirementsFilesHelper
  }
}
