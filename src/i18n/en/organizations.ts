export const organizations = {
  'organizations.calendar.title': 'Calendar',
  'organizations.join.label': 'Join Organization',
  'organizations.leave.label': 'Leave Organization',
  'organizations.select.header.label': 'Select an Organization',
  'organizations.select.label': 'Select Organization',

  'organizations.create.avatar.label': 'Organization picture',
  'organizations.create.description.label': 'Description',
  'organizations.create.header.label': 'Create Organization',
  'organizations.create.name.label': 'Name',
  'organizations.create.new.label': 'Create new organization',
  'organizations.edit.header.label': 'Edit Organization',
  'organizations.poc.header.label': 'Point of Contact',
  'organizations.properties.description.label': 'Description',
  'organizations.properties.name.label': 'Name',
  'organizations.properties.poc.label': 'Point of Contact',

  'organizations.home.assets.label': 'Assets',
  'organizations.home.contactinfo.header.label': 'Contact Information',
  'organizations.home.contactinfo.pointofcontact.label': 'Point of Contact',
  'organizations.home.context.create.org.label': 'Create Organization',
  'organizations.home.context.title.label': 'Organization',
  'organizations.home.header.label': 'Organization home',
  'organizations.home.members.manage.label': 'Manage Members',
  'organizations.home.personnel.manage.label': 'Manage Personnel',
  'organizations.home.projects.label': 'Projects',
  'organizations.manage.header.label': 'Manage Organization',
  'organizations.manage.invites.header.label': 'Invites',
  'organizations.manage.link.label': 'Manage',
  'organizations.manage.members.header.label': 'Members',
  'organizations.nav.edit.label': 'Edit Organization',
  'organizations.nav.members.manage.label': 'Manage Members',

  'organizations.members.context.add.invite.label': 'Create Invite',
  'organizations.members.context.csv.invite.label': 'Import from CSV',
  'organizations.members.context.title.label': 'Options',
  'organizations.user.remove.confirmation':
    '<div style="text-align: center">Are you sure you want to remove<br/>{name}?</div>',
  'organizations.user.remove.self.message':
    'You cannot remove yourself. Somebody else who manages the members can do it.',
  'organizations.user.remove.label': 'Remove User',

  'default.roles.change.error': 'Changing {profile} to role {role} for {name} failed',
  'default.roles.remove.error': 'Removing {profile} from {name} failed',
  'organizations.roles.admin.label': 'Admin',
  'organizations.roles.change.confirmation':
    '<div style="text-align: center">Change {profile} to {role}?</div>',
  'organizations.roles.change.confirmation.title': 'Change Role',
  'organizations.roles.change.error': 'Changing {profile} to role {role} failed',
  'organizations.roles.owner.label': 'Owner',
  'organizations.roles.power_user.label': 'Power User',
  'organizations.roles.read_only_all.label': 'Read Only - All',
  'organizations.roles.user.label': 'User',
  'roles.manage.context.label': 'Manage Roles',
  'roles.manage.header.label': 'Manage Roles',

  'access.manage.add.member.label': 'Add a member',
  'access.manage.header.label': 'Manage Access',
  'access.manage.project.context.label': 'Manage Project Access',

  'invites.cancel.confirmation':
    '<div style="text-align: center">Are you sure you want to cancel the invite to<br/>{name}?</div>',
  'invites.cancel.label': 'Cancel Invite',
  'invites.delete.confirmation':
    '<div style="text-align: center">Are you sure you want to delete the invite to<br/>{name}?</div>',
  'invites.delete.label': 'Delete Invite',

  'invites.create.header.label': 'Send Invite',
  'organization-invites.properties.inviteeName.label': 'Name',
  'organization-invites.properties.inviteeRole.label': 'Role',
  'invites.create.invitee.email.label': 'Email',
  'invites.create.invitee.email.placeholder': 'A valid email address',
  'invites.create.invitee.name.label': 'Name',
  'invites.create.invitee.name.placeholder': 'Address to',
  'invites.create.invitee.role.label': 'Role',
  'invites.create.open.message':
    '<div style="text-align: center">{email} is already invited. Send the invitation again?</div>',
  'invites.create.send.label': 'Send',
  'invites.create.success.message': 'Sending invite to {recipient}',
  'invites.edit.header.label': 'Update Invite',
  'invites.manage.header.label': 'Members',
  'invites.manage.resend.label': 'Resend',

  'invites.import.column.message':
    'We did not find the column "email". Please name the columns in the first line: {columns}',
  'invites.import.csv.label': 'Or paste in CSV Data',
  'invites.import.failure.message': 'Import Failed',
  'invites.import.header.label': 'Import from CSV',
  'invites.import.help.message':
    'The first line names the columns: {columns}. Each further line invites one person.\n\nOnly the email is required. The role is one of {roles}; without one, the person becomes a {defaultRole}.',
  'invites.import.instructions.label': 'Help',
  'invites.import.line.message': 'Line {line}: {message}',
  'invites.import.members.message': 'Already members, so not invited: {names}',
  'invites.import.no.data.message': 'We did not detect anyone to invite',
  'invites.import.select.label': 'Select CSV file',
  'invites.import.success.message': 'Import Completed',
  'invites.import.template.label': 'Download Template',

  'OrganizationInviteDomain.inviteeEmail.blank.message': 'The email address is missing',
  'OrganizationInviteDomain.inviteeEmail.invalid.email.message':
    '"{rejectedValue}" is not a valid email address',
  'OrganizationInviteDomain.inviteeEmail.invalid.size.message':
    'The email address has more than {comparedMax} characters',
  'OrganizationInviteDomain.inviteeName.invalid.size.message':
    'The name has more than {comparedMax} characters',
  'OrganizationInviteDomain.inviteeRoleId.not.inlist.message': '"{rejectedValue}" is not a role',

  'invite.status.accepted.label': 'Invitation Accepted',
  'invite.status.cancelled.label': 'Invitation Cancelled',
  'invite.status.email_sent.label': 'Invitation Sent',
  'invite.status.error_blacklist.label': 'Email blocked. Please verify before attempting again.',
  'invite.status.error_failed_to_deliver.label': 'Failed to send. Please verify email',
  'invite.status.pending.label': 'Invitation Pending',
  'invite.status.rejected.label': 'Invitation Rejected',
}
