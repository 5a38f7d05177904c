/**
 * Holds the title and text that the import dialog passes to its help modal. The text is a template
 * literal, so its blank lines are part of what is passed on. It names columns and date formats
 * literally, so a change to the plan's columns or to how dates are read has to be repeated here.
 */
export const IMPORT_HELP = {
  title: 'Project Import CSV Instructions',
  text: `Rows are matched by name. Avoid two tasks of the same name under one milestone, and two requirements of the same name under one task.

A row without a milestone puts its task under the Misc header, with no milestone.

Repeat a milestone on several rows to give it several tasks. Repeat a task on several rows to give it several requirements.

Requirements are optional, but a requirement needs a task on the same row.

Equal names under different milestones, or under different tasks, make different items.

A task name that is repeated under one milestone creates that task once; this is how one task gets several requirements. A requirement that is repeated under one task is reported as an error.

So duplicates in an exported project can not all be imported into another project.

To update the date of a task, write a day as "MM/DD/YYYY" and set task_use_time to false, or a day with a time as "MM/DD/YYYY HH:MM" and set task_use_time to true.

An empty cell leaves what is there. Write "-" as task_scheduled to take a date away.`,
}
