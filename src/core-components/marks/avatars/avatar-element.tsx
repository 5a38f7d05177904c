/*
 * Offers the React avatar to AngularJS templates as an element. While a model is shown, its
 * changes are followed through $observe, and each one draws the avatar again.
 */
import angular from 'angular'
import { useEffect, useReducer } from 'react'
import type { Observable } from 'rxjs'
import { componentDirective } from '~/platform/component-bridge'
import { Avatar, type AvatarModel } from './avatar'

interface LiveModel extends AvatarModel {
  /**
   * A model without it is drawn as it is and not followed.
   */
  $observe?(): Observable<unknown>
}

interface LegacyAvatarProps {
  model?: LiveModel | null
  targetWidth?: number
  targetHeight?: number
  cropTarget?: boolean
  /** Such as the presence of a user. */
  avatarClass?: string
}

/** An entity instance changes in place, so the avatar follows it. */
function LegacyAvatar({ avatarClass, ...avatar }: LegacyAvatarProps) {
  const { model } = avatar
  // The changed model is still the same object, which React would not take for new state; a
  // growing count forces the draw.
  const [, drawAgain] = useReducer((count: number) => count + 1, 0)
  // Another model ends the subscription to the one before.
  useEffect(() => {
    const following = model?.$observe?.().subscribe(drawAgain)
    return () => following?.unsubscribe()
  }, [model])
  return <Avatar {...avatar} className={avatarClass} />
}

/** `<avatar model="vm.person" target-width="44" target-height="44" crop-target="true"></avatar>` */
export const avatarModule = angular
  .module('app.core-components.avatar', [])
  .directive(
    'avatar',
    componentDirective(LegacyAvatar, [
      'model',
      'targetWidth',
      'targetHeight',
      'cropTarget',
      'avatarClass',
    ]),
  ).name
