/*
 * Mirrors the list of notes into the store and into classes on the body, dispatching only where
 * the store says something else.
 */
import type { Services } from '~/platform/services'
import { hideButton, showButton, updateSize, updateState } from './actions'
import { type Note, NoteState } from './note'
import { getNotifications } from './system-state'

const BUTTON_CLASS = 'processing-queue-btn'

const PULSE_CLASSES: Partial<Record<NoteState, string>> = {
  [NoteState.ERROR]: 'processing-error',
  [NoteState.PROGRESS]: 'processing-active',
  [NoteState.INDEFINITE]: 'processing-active',
  [NoteState.COMPLETE]: 'processing-complete',
}

/** Tells the store and the page's body how many notes there are, and how the most urgent one stands. */
export class NoteSummary {
  constructor(private readonly $ngRedux: Services['$ngRedux']) {}

  /**
   * Needs the notes sorted by urgency, since the first alone gives the state: one in ERROR and one
   * in PROGRESS tell size 2 and state 0.
   */
  tell({ length: size, 0: first }: readonly Note[]) {
    if (size !== this.told.size) this.$ngRedux.dispatch(updateSize({ size }))
    if (first) this.showButton()
    else this.hideButton()
    this.tellState(first?.__noteState ?? null)
  }

  showButton() {
    if (!this.told.showButton) this.$ngRedux.dispatch(showButton())
    document.body.classList.add(BUTTON_CLASS)
  }

  hideButton() {
    if (this.told.showButton) this.$ngRedux.dispatch(hideButton())
    document.body.classList.remove(BUTTON_CLASS)
  }

  /**
   * Read anew at each use, so a comparison sees what the dispatches before it have changed.
   */
  private get told() {
    return getNotifications(this.$ngRedux.getState())
  }

  private tellState(state: NoteState | null) {
    if (state !== this.told.state) this.$ngRedux.dispatch(updateState({ state }))
    const { classList } = document.body
    // Compared with null because ERROR is 0 and would fail a test for truth. INFO has no class, so
    // it clears them all.
    const pulse = state === null ? undefined : PULSE_CLASSES[state]
    for (const name of Object.values(PULSE_CLASSES)) classList.toggle(name, name === pulse)
  }
}
