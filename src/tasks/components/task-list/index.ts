export { MilestoneItem } from './milestone-item'
export { TaskListView as TaskList } from './task-list'
export { TemplateTaskItem } from './template-task-item'
