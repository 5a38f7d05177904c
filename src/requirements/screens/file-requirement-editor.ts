import { InPlaceEditor, type InPlaceEditorOptions } from '~/core-components/entry/editor'
import type { InstanceNamed } from '~/domain/entities'

type Requirement =
  InstanceNamed<'FileRequirementDomain'> | InstanceNamed<'AssetFileRequirementDomain'>

interface FileRequirementEditorOptions extends Omit<InPlaceEditorOptions, 'getModel' | 'update'> {
  getModel(): Requirement
}

/** Edits in place what a requirement asks of files. The count that was left last moves the other. */
export class FileRequirementEditor extends InPlaceEditor {
  constructor(options: FileRequirementEditorOptions) {
    super({ ...options, update: () => options.getModel().update() })
  }

  onBlurMax() {
    const { model, isCrossed } = this.compareCounts()
    if (isCrossed) model.minimumFileCount = model.maximumFileCount
  }

  onBlurMin() {
    const { model, isCrossed } = this.compareCounts()
    if (isCrossed) model.maximumFileCount = model.minimumFileCount
  }

  /** An empty field is no number, and changes nothing. */
  private compareCounts() {
    const model = this.__config.getModel() as Requirement
    const { minimumFileCount: least, maximumFileCount: most } = model
    return {
      model,
      isCrossed: typeof least === 'number' && typeof most === 'number' && most < least,
    }
  }
}

declare module '~/platform/services' {
  interface Services {
    /** The class itself: `new FileRequirementEditorFactory({ getModel })`. */
    FileRequirementEditorFactory: typeof FileRequirementEditor
  }
}
