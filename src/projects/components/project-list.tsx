/*
 * Lists the projects of an organization, with a card for creating a new one ahead of them when the
 * mode allows it. Each create card reports whether its form is open together with its
 * organization's id, the list keeps the ids of the open ones, and an effect tells useCreateCard
 * whether there are any.
 */
import { clsx } from 'clsx'
import { useCallback, useEffect, useState } from 'react'
import type { ViewMode } from '~/core-components/enums'
import { useCreateCard } from '~/core-components/lists/create-card'
import { List } from '~/core-components/lists/list'
import { I18nComponent } from '~/core-utilities/i18n'
import type { ProjectRecord } from '~/projects/project-record'
import { CreateProjectCard } from './create-project-card'
import { ProjectCard, type ProjectHandler } from './project-card'

interface ProjectListProps {
  className?: string
  /** Whose projects they are. */
  organizationId: string | null
  list: readonly ProjectRecord[]
  mode: ViewMode
  useScroll?: boolean
  onLoadMore?(): void
  onClickItem?: ProjectHandler
  onItemShowOptions?: ProjectHandler
}

interface CreateCardOfProps {
  organizationId: string | null
  isHere: boolean
  placeholderLabel: string
  onToggle(organizationId: string | null, isOpen: boolean): void
}

/**
 * Binds the organization to the card's toggle, which by itself knows only open or closed. The hook
 * stands among the props but still runs on each render; it must not become conditional.
 */
const CreateCardOf = ({ organizationId, isHere, onToggle, ...look }: CreateCardOfProps) => (
  <CreateProjectCard
    {...look}
    className={clsx(
      'ProjectList__card ProjectList__card_createCard',
      !isHere && 'CreateCard_waiting',
    )}
    placeholderLabelClass="ProjectList__card__createButton"
    svgIcon="Plus"
    onToggle={useCallback(
      (isOpen: boolean) => onToggle(organizationId, isOpen),
      [onToggle, organizationId],
    )}
  />
)

/**
 * With a form begun in organization a while b is current, the create cards are those of b and a,
 * and a's has the waiting class. The key made from the id lets React keep a's card mounted through
 * the switch, and with it whatever was typed. The Set prevents a second card when the current
 * organization has a form open itself.
 */
const ProjectListView = ({
  className,
  organizationId,
  list,
  mode,
  onClickItem,
  onItemShowOptions,
  placeholderLabel,
  ...scrolling
}: ProjectListProps & { placeholderLabel: string }) => {
  const { hasCreateCard, onToggle, ...shown } = useCreateCard(mode)
  // A form that was begun in another organization waits out of sight until its member is there again.
  const [begun, setBegun] = useState<readonly (string | null)[]>([])
  // The empty dependency list keeps this function the same for good, so a card's handler changes
  // only with its organization.
  const note = useCallback(
    (id: string | null, isOpen: boolean) =>
      setBegun((ids) => {
        // An unchanged state returns the same array, so React has nothing to update: with ['a'],
        // opening a again keeps ['a'], and closing it gives [].
        if (ids.includes(id) === isOpen) return ids
        return isOpen ? [...ids, id] : ids.filter((one) => one !== id)
      }),
    [],
  )
  useEffect(() => onToggle(begun.length > 0), [onToggle, begun])
  return (
    <List
      {...scrolling}
      {...shown}
      className={clsx('ProjectList', className)}
      transitionGroupClass="ProjectList__container cards"
      showNoData={false}
    >
      {hasCreateCard &&
        [...new Set([organizationId, ...begun])].map((id) => (
          <CreateCardOf
            key={`create ${id}`}
            organizationId={id}
            isHere={id === organizationId}
            placeholderLabel={placeholderLabel}
            onToggle={note}
          />
        ))}
      {list.map((project) => (
        <ProjectCard
          key={project.id}
          className="ProjectList__card"
          model={project}
          onClick={onClickItem}
          onShowOptions={onItemShowOptions}
        />
      ))}
    </List>
  )
}

/** The projects of an organization, and the way to a new one. */
export const ProjectList = Object.assign(
  I18nComponent(ProjectListView, [{ prop: 'placeholderLabel', code: 'projects.create.new.label' }]),
  { displayName: 'ProjectList' },
)
