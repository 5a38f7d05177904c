/*
 * Runs the real import controller and the CSV field on a bare page, and puts timeReading on
 * window. The plan is built in memory once and given to the file input at each call. The
 * controller sits on the root scope as dialog, the name by which the markup finds its importer.
 */
import angular from 'angular'
import { csvEntryModule } from '~/core-components/entry/csv/csv-entry'
import { csvImportModule } from '~/core-utilities/csv-import'
import { fileDialogModule } from '~/core-utilities/file-dialog'
import { ProjectImportController } from '~/projects/screens/plans/project-import-controller'
import '../../src/app/styles/index.css'

/** The fields of the dialog that takes in a plan, with nothing of the app around them. */

const OTHERS = [
  '$modal',
  '$toast',
  '$help',
  '$ngRedux',
  'NotificationService',
  'FirebaseQueueService',
]

const HEADER =
  'milestone_name,task_name,task_description,task_scheduled,task_use_time,requirement_name,file_requirement_max'
/**
 * Each row has a comma and a line break within quotes, so it covers two lines of the file and
 * cannot be read by splitting. Row 61 belongs to "Span 1".
 */
const rows = Array.from(
  { length: 5000 },
  (_, index) =>
    `Span ${index % 60},"Joint ${index}, north","Cut it out\nand seal it",03/15/2027 2:30 PM,true,Photo ${index},4`,
)
/**
 * An input takes a FileList, which has no constructor; a DataTransfer supplies one.
 */
const files = new DataTransfer()
files.items.add(new File([[HEADER, ...rows].join('\r\n')], 'plan.csv'))

const showKeys = () => (key: string) => key
const page = angular.module('bench', [csvEntryModule, csvImportModule, fileDialogModule])
page.filter('translate', showKeys)

const main = document.querySelector('main') as HTMLElement
main.innerHTML = '<csv-entry importer="dialog" texts="projects.import"></csv-entry>'

page.run([
  '$rootScope',
  '$injector',
  ($scope: angular.IRootScopeService, $injector: angular.auto.IInjectorService) => {
    // The services in OTHERS are passed as null, so the injector need not know them.
    const dialog = $injector.instantiate(ProjectImportController, {
      ...Object.fromEntries(OTHERS.map((name) => [name, null])),
      ...{ $scope, project: 'p1', assetLevel: false, type: 'project' },
    })
    Object.assign($scope, { dialog })

    window.timeReading = async () => {
      const { data: before } = dialog
      const input = document.querySelector('input') as HTMLInputElement
      input.files = files.files
      // Setting files from a script fires no event of its own.
      input.dispatchEvent(new Event('change'))
      let [last, longest] = [performance.now(), 0]
      // A later call finds the data of the one before, so it waits for another object. Frames at
      // 16, 90 and 106 ms after the start give 74.
      while (!dialog.data || dialog.data === before) {
        await new Promise(requestAnimationFrame)
        const now = performance.now()
        longest = Math.max(longest, now - last)
        last = now
      }
      return longest
    }
  },
])
angular.bootstrap(main, [page.name], { strictDi: true })
