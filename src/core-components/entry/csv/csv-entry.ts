import angular from 'angular'
import '~/core-components/choosing/choice-field.css'
import template from './csv-entry.html?raw'
import { longText } from './long-text'
import './csv-entry.css'

/** The dialog that reads what is entered. */
export interface CsvImporter {
  csvData: string
  errors: readonly string[] | null
  downloadTemplate(): unknown
  viewInstructions(): unknown
  /** Takes the text of a chosen file. */
  readCsvData(text: string): unknown
  /** Takes what has been typed into `csvData`. */
  parseData(): unknown
}

interface EntryScope extends angular.IScope {
  importer: CsvImporter
  fileName?: string
  read(text?: string): void
  SHOWN_ERRORS: number
}

const SHOWN_ERRORS = 6

/**
 * `<csv-entry importer="invitesImport" texts="invites.import">` takes a CSV file or pasted text, and shows
 * what is wrong with it. The labels are those of the texts whose keys begin so.
 */
const csvEntry = (): angular.IDirective<EntryScope> => ({
  restrict: 'E',
  scope: { importer: '<', texts: '@' },
  template,
  link(scope, element) {
    scope.SHOWN_ERRORS = SHOWN_ERRORS
    scope.read = (text) => {
      const { importer } = scope
      const reading = text === undefined ? importer.parseData() : importer.readCsvData(text)
      // The importer has said what keeps it from reading.
      Promise.resolve(reading).catch(() => {})
    }
    const input = element.find('input')[0] as HTMLInputElement
    input.addEventListener('change', () =>
      scope.$apply(() => {
        scope.fileName = input.files?.[0]?.name
      }),
    )
    // The same file can be chosen again once it has been mended.
    input.addEventListener('click', () => {
      input.value = ''
    })
  },
})

export const csvEntryModule = angular
  .module('app.core-components.csv-entry', [])
  .directive('longText', longText)
  .directive('csvEntry', csvEntry).name
