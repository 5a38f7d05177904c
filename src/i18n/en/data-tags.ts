/**
 * Texts for creating, editing and choosing data tags, spread into `english` under their keys. The
 * texts are plain except the success message, which needs the parameter `tagName`: with "Roof" it
 * reads "Saved Roof!". The update keys hold only a header, while labels for name and description
 * stand under the create keys.
 */
export const dataTags = {
  'data.tags.create.description.label': 'Description',
  'data.tags.create.header.label': 'Create Data Tag',
  'data.tags.create.name.label': 'Name',
  'data.tags.create.success.message': 'Saved {tagName}!',
  'data.tags.name.restriction.message':
    'You may only change the name of a tag within the first hour after creating it.',
  'data.tags.update.header.label': 'Edit Data Tag',

  'data.tags.data.edit.label': 'Edit Data',
  'data.tags.data.edit.title': 'Edit the data in the Data Tag forms.',
  'data.tags.errors.failed.to.load.message': 'Failed to load data tag screen!',
  'data.tags.header.label': 'Data Tags',
  'data.tags.manage.context.manage.label': 'Manage Data Tags',
  'data.tags.manage.context.title.label': 'Data Tags Options',
  'data.tags.manage.header.label': 'Selected Data Tags',
  'data.tags.manage.links.label': 'Select Data Tags',
  'data.tags.manage.links.short.label': 'Select Tags',
  'data.tags.manage.links.title': 'Manage the selected Data Tags.',
  'data.tags.manage.toggle.existing.label': 'Choose Existing Data Tag',
  'data.tags.manage.toggle.new.label': 'Create New Data Tag',
  'data.tags.tagged.items': 'Tagged Items',
}
