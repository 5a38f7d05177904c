import { clsx } from 'clsx'
import { type MouseEvent, type TouchEvent, useEffect, useState } from 'react'
import { catchError, defer, from, map, of, switchMap } from 'rxjs'
import { ListItem } from '~/core-components/lists/rows'
import { Avatar } from '~/core-components/marks/avatars'
import { getLinkId } from '~/core-utilities/links'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import { whenStill } from '~/core-utilities/streams/when-still'
import { buildLogger } from '~/personnel/logger'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import type { PersonnelService, PersonOrTeam } from '~/personnel/personnel-service'
import { usePresenceClass } from './people-item/use-presence-class'
import './people-item/people-item.css'

const logger = buildLogger('components')

interface PersonItemProps {
  modelId?: string | null
  /** Any other collection than that of people leads to a team. */
  modelCollection?: string
  /** Shown until somebody is found. */
  namePlaceholder?: string
  placeholderTitle?: string
  className?: string
  roleClass?: string
  avatarClass?: string
  showName?: boolean
  /** The name comes first. */
  rtl?: boolean
  /** Of the picture that is asked for, in pixels. */
  avatarWidth?: number
  avatarHeight?: number
  avatarDisplayWidth?: number
  avatarDisplayHeight?: number
  /** False at first: nobody is looked up. */
  init?: boolean
  onClick?(event: MouseEvent | TouchEvent): unknown
}

/**
 * A member of several organizations has one name and face, those of the person behind the profiles.
 * Where that person cannot be read, the profile shows its own.
 */
const findUser = (found: PersonOrTeam | null) =>
  found && 'aliasFor' in found && getLinkId(found, 'aliasFor')
    ? from(found.$getDomainLink('aliasFor')).pipe(
        map((user) => (user as PersonOrTeam) ?? found),
        catchError(() => of(found)),
      )
    : of(found)

/** Follows somebody, who changes in place: each change gives a new object around the same instance. */
function useMember(id: string | null | undefined, collection: string, init: boolean) {
  const [isFollowing] = useState(init)
  const [shown, setShown] = useState<{ member: PersonOrTeam | null }>({ member: null })
  useEffect(() => {
    setShown({ member: null })
    const { PersonnelService } = PersonItem.dependencies
    if (!isFollowing || !PersonnelService) return
    const following = whenStill(defer(() => PersonnelService.getPersonAsync(id, collection)))
      .pipe(
        switchMap(findUser),
        switchMap((member) => member?.$observe() ?? of(null)),
        catchError(errorHandler(logger, 'state$')),
      )
      .subscribe((member) => setShown({ member }))
    return () => following.unsubscribe()
  }, [id, collection, isFollowing])
  return shown.member
}

/** Shows a person or a team by its id, with its present name, face, role and presence. */
export function PersonItem({
  modelId,
  modelCollection = PERSONNEL_COLLECTION,
  namePlaceholder,
  placeholderTitle,
  className,
  roleClass,
  avatarClass,
  showName = true,
  rtl,
  avatarWidth = 44,
  avatarHeight = 44,
  avatarDisplayWidth,
  avatarDisplayHeight,
  init = true,
  onClick,
}: PersonItemProps) {
  const member = useMember(modelId, modelCollection, init)
  const person = member && 'aliasFor' in member ? member : null
  const dot = usePresenceClass(Boolean(person?.isUser()), person)
  return (
    <ListItem
      className={clsx('SimplePeopleItem', rtl && 'SimplePeopleItem_rtl', 'PersonItem', className)}
      onClick={onClick}
    >
      <Avatar
        model={member}
        className={clsx(avatarClass, dot)}
        placeholderTitle={placeholderTitle}
        targetWidth={avatarWidth}
        targetHeight={avatarHeight}
        displayWidth={avatarDisplayWidth}
        displayHeight={avatarDisplayHeight}
        cropTarget
        init={init}
      />
      {showName && (
        <div className="SimplePeopleItem__name">
          <b className="PersonItem__name">{member ? String(member) : namePlaceholder}</b>
          {person?.role && <p className={clsx('item-line', roleClass)}>{person.role}</p>}
        </div>
      )}
    </ListItem>
  )
}

PersonItem.$inject = ['PersonnelService'] as const
PersonItem.dependencies = {} as { PersonnelService?: PersonnelService }
