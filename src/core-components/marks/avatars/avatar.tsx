import { useEffect, useState } from 'react'
import { getAsString, getLinkId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { AvatarView, type AvatarViewProps } from './avatar-view'
import { type DomainImageProps, pictures } from './pictures'

/** A person, a team, an organization or an asset. */
export interface AvatarModel {
  getAvatarInitials(): string | null | undefined
  getAvatarColor(): string | undefined
  getAvatarFontColor(): string | undefined
}

interface AvatarProps<Model>
  extends Pick<AvatarViewProps, 'className' | 'iconClass'>,
    Omit<DomainImageProps, 'file'> {
  model?: Model | null
  modelAsString?(model: Model | null | undefined): string | null
  placeholderText?: string
  placeholderTitle?: string | null
  /** False at first: the picture is never looked up. */
  init?: boolean
}

/** The files feature says more about its records than an avatar needs. */
type FileRecords =
  Services extends Record<'FileDomain', infer Class>
    ? Class
    : { $get(id: string): PromiseLike<unknown> }

/** The file of a picture. While another one is looked up there is none: it may be another person's. */
function useFile(id: string | null, isFollowing: boolean) {
  const [found, setFound] = useState<{ id: string; file: unknown }>()
  useEffect(() => {
    if (!id || !isFollowing) return
    let isCurrent = true
    const take = (file: unknown) => {
      if (isCurrent) setFound({ id, file })
    }
    Avatar.dependencies.FileDomain?.$get(id).then(take, () => {})
    return () => {
      isCurrent = false
    }
  }, [id, isFollowing])
  return found?.id === id ? found?.file : null
}

/** The avatar of a record, which knows its own picture, initials and colours. */
export function Avatar<Model extends AvatarModel>({
  model,
  modelAsString = getAsString,
  placeholderText = '-',
  placeholderTitle = null,
  init = true,
  className,
  iconClass,
  ...size
}: AvatarProps<Model>) {
  const [isFollowing] = useState(init)
  const file = useFile(getLinkId(model, 'avatar'), isFollowing)
  const { DomainImage } = pictures
  return (
    <AvatarView
      className={className}
      iconClass={iconClass}
      title={modelAsString(model) ?? placeholderTitle}
      avatarText={model ? model.getAvatarInitials() : placeholderText}
      avatarColor={model?.getAvatarColor()}
      avatarFontColor={model?.getAvatarFontColor()}
      size={size.displayWidth ?? size.targetWidth}
    >
      {file && DomainImage ? <DomainImage {...size} file={file} /> : null}
    </AvatarView>
  )
}

Avatar.$inject = ['FileDomain'] as const
Avatar.dependencies = {} as { FileDomain?: FileRecords }
