import { cancelSaves } from '~/core-utilities/cancelled-saves'
import { EDITING_GOES_ON, isFault } from '~/core-utilities/failures'
import { isRecord } from '~/core-utilities/is-record'
import { blockPromise } from '~/core-utilities/misc'

/** What the editor of one field offers its group. */
interface FieldEditor {
  view(): void
  edit(): void
  isEditMode(): boolean
  revert(): void
}

interface Model {
  $save(): PromiseLike<unknown>
}

export interface InPlaceEditorOptions {
  getModel(): Model
  /** Saves in place of the model. */
  update?(): PromiseLike<unknown>
  /** Comes before the fields are reverted. */
  revert?(): void
}

const INVALID = 'InPlaceEditor: Invalid configuration options provided.'

function check(options: Partial<InPlaceEditorOptions> | null | undefined) {
  if (!isRecord(options)) throw new Error(`${INVALID} Must be an object `)
  if (typeof options.getModel !== 'function')
    throw new Error(`${INVALID} Requires a valid getModel function `)
  if (options.update !== undefined && typeof options.update !== 'function')
    throw new Error(`${INVALID} If provided, 'update' must be a function `)
}

/** Joins the fields of a screen, so that one button edits, saves or reverts them all. */
export class InPlaceEditor {
  readonly #options: InPlaceEditorOptions
  /** By property, in the order in which the properties came; one that left keeps its place. */
  readonly #editors = new Map<string, FieldEditor | undefined>()
  #isWorking = false
  #editedAt = Number.POSITIVE_INFINITY

  /** Does nothing while a save is on its way. */
  readonly blockingSave = blockPromise(() => this.save())

  constructor(options: InPlaceEditorOptions) {
    check(options)
    this.#options = options
  }

  get __config() {
    return this.#options
  }

  get __working() {
    return this.#isWorking
  }

  set __working(isWorking: boolean) {
    this.#isWorking = isWorking
  }

  isWorking() {
    return this.#isWorking
  }

  addEditor(editor: FieldEditor, property: string) {
    this.#editors.set(property, editor)
  }

  removeEditor(editor: FieldEditor, property: string) {
    if (this.#editors.get(property) === editor) this.#editors.set(property, undefined)
  }

  getEditor(property: string) {
    return this.#editors.get(property)
  }

  isEditMode() {
    return this.#present[0]?.isEditMode() ?? false
  }

  edit() {
    this.#editedAt = performance.now()
    for (const editor of this.#present) editor.edit()
  }

  view() {
    for (const editor of this.#present) editor.view()
  }

  revert() {
    cancelSaves(this.#editedAt)
    this.#options.revert?.()
    for (const editor of this.#present) {
      editor.revert()
      editor.view()
    }
  }

  toggle() {
    if (!this.#present.length) return
    if (this.isEditMode()) this.revert()
    else this.edit()
  }

  /** After a failure the fields stay open, with what was typed. */
  save(): PromiseLike<void> {
    const end = () => {
      this.#isWorking = false
      this.view()
    }
    const fail = (error: unknown) => {
      this.#isWorking = false
      // What was cancelled has become an edit again.
      if (error === EDITING_GOES_ON && !this.isEditMode()) this.revert()
      if (isFault(error)) console.error(error)
      return Promise.reject(error)
    }
    this.#isWorking = true
    const { update, getModel } = this.#options
    try {
      return (update ? update() : getModel().$save()).then(end, fail)
    } catch (error) {
      return fail(error)
    }
  }

  get #present() {
    return [...this.#editors.values()].filter((editor) => editor !== undefined)
  }
}

declare module '~/platform/services' {
  interface Services {
    /** The class itself: `new InPlaceEditorFactory({ getModel })`. */
    InPlaceEditorFactory: typeof InPlaceEditor
  }
}
