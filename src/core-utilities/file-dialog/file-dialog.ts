import type angular from 'angular'
import { injectable } from '~/platform/services'

/** The browser's dialog to choose files, for one use. */
export interface FileDialog {
  /** Gives what was chosen, or null when the dialog was left. */
  open(multiple?: boolean): angular.IPromise<File[] | null>
  dispose(): void
}

type FileDialogClass = new () => FileDialog

export const buildFileDialog = injectable(
  ['$q'],
  ($q): FileDialogClass =>
    class {
      private input: HTMLInputElement | null = document.createElement('input')
      private readonly chosen = $q.defer<File[] | null>()

      constructor() {
        const input = this.input as HTMLInputElement
        input.type = 'file'
        // A copy: the browser's list belongs to the input, and goes with it.
        input.addEventListener('change', () => this.chosen.resolve([...(input.files ?? [])]))
        input.addEventListener('cancel', () => this.chosen.resolve(null))
      }

      open(multiple = false) {
        if (this.input) {
          this.input.multiple = multiple
          this.input.click()
        }
        return this.chosen.promise
      }

      dispose() {
        this.input?.remove()
        this.input = null
        this.chosen.resolve(null)
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    FileDialog: FileDialogClass
  }
}
