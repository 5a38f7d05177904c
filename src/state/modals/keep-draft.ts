import { filter, firstValueFrom, map, type Observable } from 'rxjs'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { getId } from '~/core-utilities/links'
import { newRecordId } from '~/core-utilities/record-id'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { ReduxRequest, ReduxRequestActions } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import type { ModalActions, ShowExtras } from './modal-state'
import { getShown, type ModalStateOf } from './react-redux-modal'

export interface DraftOptions<Shown, Payload> {
  reduxRequest: ReduxRequest<Payload>
  getModalState: (rootState: RootState) => ModalStateOf<Shown>
  /** With it a dialog whose command fails after it has gone can open again as it was left. */
  showModal?: ModalActions<Shown>['showModal']
}

/** Sends along with a dialog's commands how to open it again with what was typed. */
export function keepDraft<Shown, Payload>(
  { reduxRequest: { actions }, getModalState, showModal }: DraftOptions<Shown, Payload>,
  state$: Observable<RootState>,
  dispatch: StoreService['dispatch'],
) {
  const slice$ = state$.pipe(map(getModalState))
  // The next dialog of its kind has the same slice, while a save of this one may still be on its way.
  const slice = currentOf(slice$) as { isShowingModal: true } & Shown & ShowExtras
  // By the time of a save, its member may have gone on to another organization.
  const { newId = newRecordId(), organizationId = getId(getCurrentOrganization()) ?? null } = slice
  let draft: object | undefined

  const buildRetry = () => {
    if (!draft || !showModal) return
    const shownAgain = showModal({ ...slice, draft, newId, organizationId })
    return async () => {
      // Two dialogs of a kind share a slice, so this one waits until the other has gone, and its turn.
      while (currentOf(slice$).isShowingModal)
        await firstValueFrom(slice$.pipe(filter(({ isShowingModal }) => !isShowingModal)))
      dispatch(shownAgain)
    }
  }
  const sendRequest: ReduxRequestActions<Payload>['sendRequest'] = Object.assign(
    (payload?: Payload, meta?: object) =>
      actions.sendRequest(payload, { ...meta, retry: buildRetry() }),
    { TYPE: actions.sendRequest.TYPE },
  )

  return {
    actions: { ...actions, sendRequest },
    shown: getShown<Shown>(slice),
    newId,
    organizationId,
    onDraft(typed: object) {
      draft = typed
    },
  }
}
