import { buildFieldsForm } from '~/core-components/entry/form/fields-form'
import type { ProjectRecord } from '~/projects/project-record'

export const PROJECT_FIELDS = {
  name: { label: 'projects.properties.name.label', constraints: { nullable: false } },
  description: { label: 'projects.properties.description.label', type: 'text_long' },
  isPrivate: { label: 'projects.create.private.label', type: 'checkbox' },
} as const

/** For a new project: only then somebody may decide whether it is private. */
export const ProjectForm = Object.assign(
  buildFieldsForm<ProjectRecord, typeof PROJECT_FIELDS>(PROJECT_FIELDS),
  { displayName: 'ProjectForm' },
)
