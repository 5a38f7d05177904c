import type { ComponentProps } from 'react'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import type { Level } from './current-level'
import { ProjectNavigationBar } from './project-navigation-bar'

interface ProjectPageProps
  extends Omit<ComponentProps<typeof ProjectLayout>, 'title' | 'navBarContent'>,
    Pick<Level, 'taskType' | 'project'> {
  title: MessageKey
}

/** The frame of the pages of a project, or of an asset within it, with their tabs. */
export const ProjectPage = ({ title, taskType, project, ...page }: ProjectPageProps) => (
  <ProjectLayout
    {...page}
    title={<I18nMessage message={title} />}
    navBarContent={<ProjectNavigationBar taskType={taskType} target={project} />}
  />
)
