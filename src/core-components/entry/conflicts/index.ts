import angular from 'angular'
import { injectLiveRecords } from '~/core-components/entry/form/live-record'
import { isRecord } from '~/core-utilities/is-record'
import { getAsString } from '~/core-utilities/links'
import type { Conflict, NamedConflict, SettleConflicts } from '~/domain/merge-edit'
import { fetchAhead } from '~/platform/fetch-ahead'
import { injectable, type Services } from '~/platform/services'

/** A value in words, as the two sides of a conflict show it. */
function describe(value: unknown, $translate: Services['$translate']): string {
  if (typeof value === 'boolean')
    return $translate.text(value ? 'default.yes.label' : 'default.no.label')
  if (Array.isArray(value)) return value.map((part) => describe(part, $translate)).join(', ')
  const text = isRecord(value) ? getAsString(value) : String(value ?? '')
  return text || $translate.text('conflict.none.label')
}

/** Asks members about what both they and others have changed, before they save it. */
const buildSettleConflicts = injectable(
  ['modalManager', '$translate'],
  (modalManager, $translate): SettleConflicts => {
    const load = () => import('./conflict-dialog')
    fetchAhead(load)
    return async (conflicts) => {
      const { buildConflictDialog } = await load()
      const described = conflicts.map((conflict: NamedConflict) => ({
        ...conflict,
        mine: describe(conflict.mine, $translate),
        theirs: describe(conflict.theirs, $translate),
      }))
      const dialog = buildConflictDialog(described)
      return modalManager
        .open<(keyof Conflict<unknown>)[]>(dialog, { isLegacy: true })
        .catch(() => undefined)
    }
  },
)

export const conflictsModule = angular
  .module('app.core-components.conflicts', [])
  .factory('settleConflicts', buildSettleConflicts)
  .run(injectLiveRecords).name
