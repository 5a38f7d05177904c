/*
 * Gathers the views, dialogs, helpers and controllers for requirements into one AngularJS module,
 * so that other code can ask the injector for them by name. The views are stored as plain values,
 * while the builders run when something first asks for their service, and the result is then
 * shared. The upload queue goes into a run block, which AngularJS executes once as the injector
 * starts.
 */
import angular from 'angular'
import { feedElementsModule } from '~/activity-feed/feed-elements'
import { runInjector } from '~/core-utilities/injector'
import { zipDownloadsModule } from '~/files/downloads'
import { fileViewerModule } from '~/files/viewer'
import {
  AssetRequirementViewFiles,
  ProjectRequirementViewFiles,
} from '~/requirements/components/files/requirement-files'
import { uploadQueue } from '~/requirements/components/files/upload-queue'
import {
  AssetRequirementViewForm,
  ProjectRequirementViewForm,
} from '~/requirements/components/form/requirement-form'
import {
  AssetFileRequirementViewActivity,
  AssetFormRequirementViewActivity,
  ProjectFileRequirementViewActivity,
  ProjectFormRequirementViewActivity,
} from '~/requirements/components/requirement-activity'
import { taskElementsModule } from '~/tasks/task-elements'
import { FileRequirementEditor } from './file-requirement-editor'
import { buildRequirementCreateModals } from './requirement-create-modals'
import { RequirementsFilesCreateController } from './requirements-files-create-controller'
import { RequirementsFilesDetailsController } from './requirements-files-details-controller'
import { buildRequirementsFilesHelper } from './requirements-files-helper'

/**
 * Injection goes by the strings given here, so changing one breaks whoever injects it, even if the
 * class keeps its name. `FileRequirementEditorFactory` yields the class and not an instance, so
 * each caller makes its own editor with `new`. The `.name` at the end makes the export a string, a
 * form in which another module can list this one as a dependency.
 */
export const screens = angular
  .module('app.requirements.screens', [
    feedElementsModule,
    fileViewerModule,
    taskElementsModule,
    zipDownloadsModule,
  ])
  .value('AssetFileRequirementViewActivity', AssetFileRequirementViewActivity)
  .value('AssetFormRequirementViewActivity', AssetFormRequirementViewActivity)
  .value('AssetRequirementViewFiles', AssetRequirementViewFiles)
  .value('AssetRequirementViewForm', AssetRequirementViewForm)
  .value('ProjectFileRequirementViewActivity', ProjectFileRequirementViewActivity)
  .value('ProjectFormRequirementViewActivity', ProjectFormRequirementViewActivity)
  .value('ProjectRequirementViewFiles', ProjectRequirementViewFiles)
  .value('ProjectRequirementViewForm', ProjectRequirementViewForm)
  .factory('FileRequirementEditorFactory', () => FileRequirementEditor)
  .factory('requirementCreateModals', buildRequirementCreateModals)
  .factory('requirementsFilesHelper', buildRequirementsFilesHelper)
  .controller('RequirementsFilesCreateController', RequirementsFilesCreateController)
  .controller('RequirementsFilesDetailsController', RequirementsFilesDetailsController)
  .run(runInjector(uploadQueue)).name
