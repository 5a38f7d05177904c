/*
 * Offers settleConflicts as a plain function to code outside the injector, and as an Angular
 * service behind it. The dialog is a chunk of its own, loaded when first needed or ahead of that.
 */
import angular from 'angular'
import { askInTurn } from '~/core-components/overlays/ask-in-turn'
import { buildInjector } from '~/core-utilities/injector'
import type { SettleConflicts } from '~/domain/merge-edit'
import { fetchAhead } from '~/platform/fetch-ahead'
import { injectable, type Services } from '~/platform/services'

/**
 * Empty until the module has run; a call before that throws.
 */
const services = {} as Pick<Services, 'settleConflicts'>

/** Asks members about what both they and others have changed, before they save it. */
export const settleConflicts: SettleConflicts = (conflicts) => services.settleConflicts(conflicts)

const buildSettleConflicts = injectable(
  ['modalManager', '$translate'],
  (modalManager, $translate): SettleConflicts => {
    // Repeated imports share one module, so fetching ahead and asking do not load it twice.
    const load = () => import('./conflict-dialog')
    fetchAhead(load)
    return async (conflicts) => {
      const { openConflictDialog } = await load()
      return askInTurn(() => openConflictDialog(modalManager, $translate, conflicts))
    }
  },
)

export const conflictsModule = angular
  .module('app.core-components.conflicts', [])
  .factory('settleConflicts', buildSettleConflicts)
  .run(buildInjector(services, ['settleConflicts'])).name
