import angular from 'angular'
import { selectorsModule } from '~/core-components/choosing/selectors'
import { runInjector } from '~/core-utilities/injector'
import { MilestonesCreateController } from '~/milestones/dialogs/milestones-create-controller'
import { peopleElementsModule } from '~/personnel/people-elements'
import { TaskAssignmentComponent } from './components/assignment/task-assignment'
import { RefusedStatus } from './components/status/refused-status'
import { StatelessStatusSelectorComponent } from './components/status/status-selector'
import { useSendStatus } from './components/status/use-send-status'
import { usePin } from './components/task-item/use-pin'
import { buildTaskCreateModals } from './dialogs/create-task-modals'
import { TaskScheduleDialogController } from './dialogs/schedule-dialog-controller'
import { taskDuration } from './dialogs/task-duration'
import { assigneeField, dueDate } from './dialogs/task-fields'
import { TasksCreateController } from './dialogs/tasks-create-controller'

/** For the modules of all pages that show tasks, or the status of anything. */
export const taskElementsModule = angular
  .module('app.tasks.elements', [selectorsModule, peopleElementsModule])
  .run(runInjector(StatelessStatusSelectorComponent))
  .run(runInjector(useSendStatus))
  .run(runInjector(RefusedStatus))
  .run(runInjector(TaskAssignmentComponent))
  .run(runInjector(usePin))
  .factory('taskCreateModals', buildTaskCreateModals)
  .controller('MilestonesCreateController', MilestonesCreateController)
  .controller('TasksCreateController', TasksCreateController)
  .controller('TaskScheduleDialogController', TaskScheduleDialogController)
  .directive('taskDuration', taskDuration)
  .directive('dueDate', dueDate)
  .directive('assigneeField', assigneeField).name
