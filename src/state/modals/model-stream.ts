import { distinctUntilChanged, map, type Observable, pairwise, startWith } from 'rxjs'
import type { RootState } from '~/state/root-state'
import type { ReactReduxModalState } from './modal-state'

type ModelState<Model> = (ReactReduxModalState & { model?: Model }) | null | undefined

export const stateIsEqual = <Model>(a: ModelState<Model>, b: ModelState<Model>) =>
  a && b ? a.isShowingModal === b.isShowingModal && a.model === b.model : !a && !b

/** The record that a dialog edits. It stays while the dialog closes, so that its form does not empty. */
export const buildModel$ = <Model>({
  state$,
  getModalState,
}: {
  state$: Observable<RootState>
  getModalState: (rootState: RootState) => ModelState<Model>
}) => ({
  model$: state$.pipe(
    map(getModalState),
    distinctUntilChanged(stateIsEqual),
    startWith(null),
    pairwise(),
    map(([previous, next]) => (!previous || next?.isShowingModal ? next : previous)?.model),
    distinctUntilChanged(),
  ),
})
