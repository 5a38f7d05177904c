/** What happened to an item. The `.self` text stands in the item's own feed and leaves out its name. */
export const activityFeed = {
  'add.to.message': '{asset} has been added to project {project} by {addedBy}',
  'add.to.message.self': '{asset} added to project {project} by {addedBy}',
  'projects.add.to.message': '{asset} has been added to project {project} by {addedBy}',
  'projects.add.to.message.self': '{asset} added to project {project} by {addedBy}',
  'projects.create.child.message': '{user} added {type} {child} to {feedTarget}',
  'projects.create.child.message.self': '{user} added {type} {child}',
  'projects.create.message': 'Project {name} created by {createdBy}',
  'projects.create.message.self': '{name} created by {createdBy}',
  'projects.delete.child.message': '{user} deleted {type} {child} from {feedTarget}',
  'projects.delete.child.message.self': '{user} deleted {type} {child}',
  'projects.status.change.comment.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}.\n"comment: {comment}"',
  'projects.status.change.comment.message.self':
    'Status changed to {c_status} from {p_status} by {changedBy}.\n"comment: {comment}"',
  'projects.status.change.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}',
  'projects.status.change.message.self':
    'Status changed to {c_status} from {p_status} by {changedBy}',
  'projects.update.empty.message': '{updatedBy} cleared the {property} of {feedTarget}',
  'projects.update.empty.message.self': '{updatedBy} cleared the {property}',
  'projects.update.message': '{updatedBy} changed the {property} of {feedTarget} to {value}',
  'projects.update.message.self': '{updatedBy} changed the {property} to {value}',

  'tasks.create.message': 'Task {name} created by {createdBy}',
  'tasks.create.message.self': '{name} created by {createdBy}',
  'tasks.delete.child.message': '{user} deleted {type} {child} from {feedTarget}',
  'tasks.delete.child.message.self': '{user} deleted {type} {child}',
  'tasks.update.empty.message': '{updatedBy} cleared the {property} of {feedTarget}',
  'tasks.update.empty.message.self': '{updatedBy} cleared the {property}',
  'tasks.update.message': '{updatedBy} changed the {property} of {feedTarget} to {value}',
  'tasks.update.message.self': '{updatedBy} changed the {property} to {value}',

  'tasks.calendar_status.change.message': '{feedTarget} is now {c_status}',
  'tasks.calendar_status.change.message.self': 'Task is now {c_status}',
  'tasks.status.change.comment.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}.\n"comment: {comment}"',
  'tasks.status.change.comment.message.self':
    'Status changed to {c_status} from {p_status} by {changedBy}.\n"comment: {comment}"',
  'tasks.status.change.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}',
  'tasks.status.change.message.self': 'Status changed to {c_status} from {p_status} by {changedBy}',

  'tasks.schedule.add.comment.message':
    '{feedTarget} scheduled for {c_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.add.comment.message.self':
    'Scheduled for {c_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.add.message': '{feedTarget} scheduled for {c_schedule} by {changedBy}',
  'tasks.schedule.add.message.self': 'Scheduled for {c_schedule} by {changedBy}',
  'tasks.schedule.change.comment.message':
    '{feedTarget} rescheduled to {c_schedule} from {p_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.change.comment.message.self':
    'Rescheduled to {c_schedule} from {p_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.change.message':
    '{feedTarget} rescheduled to {c_schedule} from {p_schedule} by {changedBy}',
  'tasks.schedule.change.message.self':
    'Rescheduled to {c_schedule} from {p_schedule} by {changedBy}',
  'tasks.schedule.override.comment.message':
    '{feedTarget} due date changed to {c_schedule} from {p_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.override.comment.message.self':
    'Due date changed to {c_schedule} from {p_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.override.message':
    '{feedTarget} due date changed to {c_schedule} from {p_schedule} by {changedBy}',
  'tasks.schedule.override.message.self':
    'Due date changed to {c_schedule} from {p_schedule} by {changedBy}',
  'tasks.schedule.remove.comment.message':
    '{feedTarget} unscheduled from {p_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.remove.comment.message.self':
    'Unscheduled from {p_schedule} by {changedBy}.\n"comment: {comment}"',
  'tasks.schedule.remove.message': '{feedTarget} unscheduled from {p_schedule} by {changedBy}',
  'tasks.schedule.remove.message.self': 'Unscheduled from {p_schedule} by {changedBy}',
  'tasks.submitted.override.comment.message':
    '{feedTarget} submission date changed to {c_submitted} from {p_submitted} by {changedBy}.\n"comment: {comment}"',
  'tasks.submitted.override.comment.message.self':
    'Submission date changed to {c_submitted} from {p_submitted} by {changedBy}.\n"comment: {comment}"',
  'tasks.submitted.override.message':
    '{feedTarget} submission date changed to {c_submitted} from {p_submitted} by {changedBy}',
  'tasks.submitted.override.message.self':
    'Submission date changed to {c_submitted} from {p_submitted} by {changedBy}',

  'tasks.assignment.add.comment.message':
    '{feedTarget} assigned to {c_assignment} by {changedBy}.\n"comment: {comment}"',
  'tasks.assignment.add.comment.message.self':
    'Assigned to {c_assignment} by {changedBy}.\n"comment: {comment}"',
  'tasks.assignment.add.message': '{feedTarget} assigned to {c_assignment} by {changedBy}',
  'tasks.assignment.add.message.self': 'Assigned to {c_assignment} by {changedBy}',
  'tasks.assignment.change.comment.message':
    '{feedTarget} assignment changed to {c_assignment} from {p_assignment} by {changedBy}.\n"comment: {comment}"',
  'tasks.assignment.change.comment.message.self':
    'Assignment changed to {c_assignment} from {p_assignment} by {changedBy}.\n"comment: {comment}"',
  'tasks.assignment.change.message':
    '{feedTarget} assignment changed to {c_assignment} from {p_assignment} by {changedBy}',
  'tasks.assignment.change.message.self':
    'Assignment changed to {c_assignment} from {p_assignment} by {changedBy}',
  'tasks.assignment.remove.comment.message':
    '{feedTarget} unassigned from {p_assignment} by {changedBy}.\n"comment: {comment}"',
  'tasks.assignment.remove.comment.message.self':
    'Unassigned from {p_assignment} by {changedBy}.\n"comment: {comment}"',
  'tasks.assignment.remove.message': '{feedTarget} unassigned from {p_assignment} by {changedBy}',
  'tasks.assignment.remove.message.self': 'Unassigned from {p_assignment} by {changedBy}',

  'personnel.task.assignment.comment.message':
    'You have been assigned to task {task} by {changedBy}.\n"comment: {comment}"',
  'personnel.task.assignment.comment.message.self':
    'Assigned to task {task} by {changedBy}.\n"comment: {comment}"',
  'personnel.task.assignment.message': 'You have been assigned to task {task} by {changedBy}',
  'personnel.task.assignment.message.self': 'Assigned to task {task} by {changedBy}',
  'personnel.task.reassignment.comment.message':
    'You have been unassigned from task {task} by {changedBy}.\n"comment: {comment}"',
  'personnel.task.reassignment.comment.message.self':
    'Unassigned from task {task} by {changedBy}.\n"comment: {comment}"',
  'personnel.task.reassignment.message': 'You have been unassigned from task {task} by {changedBy}',
  'personnel.task.reassignment.message.self': 'Unassigned from task {task} by {changedBy}',
  'teams.task.assignment.comment.message':
    '{feedable} has been assigned to task {task} by {changedBy}.\n"comment: {comment}"',
  'teams.task.assignment.comment.message.self':
    'Assigned to task {task} by {changedBy}.\n"comment: {comment}"',
  'teams.task.assignment.message': '{feedable} has been assigned to task {task} by {changedBy}',
  'teams.task.assignment.message.self': 'Assigned to task {task} by {changedBy}',
  'teams.task.reassignment.comment.message':
    '{feedable} has been unassigned from task {task} by {changedBy}.\n"comment: {comment}"',
  'teams.task.reassignment.comment.message.self':
    'Unassigned from task {task} by {changedBy}.\n"comment: {comment}"',
  'teams.task.reassignment.message':
    '{feedable} has been unassigned from task {task} by {changedBy}',
  'teams.task.reassignment.message.self': 'Unassigned from task {task} by {changedBy}',

  'requirements.create.message': 'Requirement {name} created by {createdBy}',
  'requirements.create.message.self': '{name} created by {createdBy}',
  'requirements.delete.child.message': '{user} deleted {type} {child} from {feedTarget}',
  'requirements.delete.child.message.self': '{user} deleted {type} {child}',
  'requirements.files.file.upload.message':
    '{feedTarget}: file {fileName} uploaded by {uploadedBy}',
  'requirements.files.file.upload.message.self': 'File {fileName} uploaded by {uploadedBy}',
  'requirements.status.change.comment.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}.\n"comment: {comment}"',
  'requirements.status.change.comment.message.self':
    'Status changed to {c_status} from {p_status} by {changedBy}.\n"comment: {comment}"',
  'requirements.status.change.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}',
  'requirements.status.change.message.self':
    'Status changed to {c_status} from {p_status} by {changedBy}',
  'requirements.update.empty.message': '{updatedBy} cleared the {property} of {feedTarget}',
  'requirements.update.empty.message.self': '{updatedBy} cleared the {property}',
  'requirements.update.message': '{updatedBy} changed the {property} of {feedTarget} to {value}',
  'requirements.update.message.self': '{updatedBy} changed the {property} to {value}',

  'fulfillments.files.file.upload.message': '{feedTarget}: file uploaded by {uploadedBy}',
  'fulfillments.files.file.upload.message.self': 'File uploaded by {uploadedBy}',
  'fulfillments.files.status.change.message':
    '{feedTarget} status changed to {c_status} from {p_status} by {changedBy}',
  'fulfillments.files.status.change.message.self':
    'Status changed to {c_status} from {p_status} by {changedBy}',

  'organizations.invites.accepted.message': '{invitee} has accepted the invitation.',
  'organizations.invites.declined.message': '{invitee} has declined the invitation.',
  'organizations.invites.invited.message':
    '{invitee} has been invited by {inviter} as role {role}.',
  'organizations.invites.invitee.accepted.message':
    'You have accepted the invitation to join {organization}.',
  'organizations.invites.invitee.cancelled.message':
    'Your invitation to join {organization} has been cancelled.',
  'organizations.invites.invitee.declined.message':
    'You have declined the invitation to join {organization}.',
  'organizations.invites.invitee.message':
    'You have been invited by {inviter} to join {organization}.',

  'action.accept.label': 'Accept',
  'action.decline.label': 'Decline',
  'action.ok.label': 'OK',

  'projects.child.assetProject.label': 'asset',
  'projects.child.customTask.label': 'custom task',
  'projects.child.milestone.label': 'milestone',
  'projects.child.milestone_simple.label': 'milestone',
  'projects.child.task.label': 'task',
  'projects.child.task_simple.label': 'task',
  'projects.child.templateMilestone.label': 'template milestone',
  'projects.child.templateTask.label': 'template task',
  'requirements.child.file.label': 'file',
  'tasks.child.customFileReq.label': 'custom file requirement',
  'tasks.child.customFormReq.label': 'custom form requirement',
  'tasks.child.fileReq.label': 'file requirement',
  'tasks.child.formReq.label': 'form requirement',
  'tasks.child.templateFileReq.label': 'template file requirement',
  'tasks.child.templateFormReq.label': 'template form requirement',

  'feed.placeholder': 'No activity yet.',
  'feed.show.label': 'Show Activity Feed',
  'feed.type.add_to.label': 'Adding',
  'feed.type.assignment_add.label': 'Assignment Changed',
  'feed.type.assignment_change.label': 'Assignment Changed',
  'feed.type.assignment_remove.label': 'Assignment Changed',
  'feed.type.cal_status_change.label': 'Status Change',
  'feed.type.create_child.label': 'Added {type}',
  'feed.type.create_instance.label': 'Created',
  'feed.type.delete_child.label': 'Deleted {type}',
  'feed.type.file_upload.label': 'File Uploaded',
  'feed.type.schedule_add.label': 'Scheduled',
  'feed.type.schedule_change.label': 'Schedule Changed',
  'feed.type.schedule_override.label': 'Schedule Changed',
  'feed.type.schedule_remove.label': 'Unscheduled',
  'feed.type.status_change.label': 'Status Change',
  'feed.type.submitted_override.label': 'Submitted Date Changed',
  'feed.type.task_assignment.label': 'Task Assigned',
  'feed.type.task_reassignment.label': 'Task Unassigned',
  'feed.type.update_empty_instance.label': 'Updated',
  'feed.type.update_instance.label': 'Updated',
}
