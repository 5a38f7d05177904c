import { AvatarColors } from '~/core-utilities/avatar-colors'
import { OFFLINE } from '~/core-utilities/failures'
import { getId } from '~/core-utilities/links'
import type { DomainClass } from '~/domain/entities/abstract-domain-class'
import type { ServiceOf } from '~/domain/entities/entity-provider'
import { domainMixin } from '~/domain/entities/mixin'
import { sendCommand } from '~/domain/queue/send-command'

/** A file by its id, as an upload's result, or as a record. */
type File = string | { fileId?: string; id?: string; $id?: string }

const fileIdOf = (file: File | null) =>
  typeof file === 'string' ? file : file?.fileId || getId(file)

/** A picture, and a colour for the initials that stand in its place. */
export const AvatarMixinProvider = domainMixin(
  {
    avatar: { type: 'Domain', domainClass: 'FileDomain', nullable: true },
    avc: {
      type: 'number',
      min: 0,
      max: AvatarColors.length - 1,
      defaultValue: AvatarColors.getRand,
    },
  },
  ['$injector', '$q', 'FirebaseConnectionService', 'FirebaseQueueService'],
  (Base, { $injector, $q, FirebaseConnectionService, FirebaseQueueService }) => {
    const colors = new WeakMap<object, number>()

    class WithAvatar extends Base {
      static $setAvatar(id: string, file: File) {
        return WithAvatar.$get(id).then((instance) => instance?.$setAvatar(file))
      }

      $setAvatar(file: File) {
        const id = fileIdOf(file)
        if (!id) return $q.reject('AvatarMixin.$setAvatar: Expected file domain object')
        return $injector
          .get<DomainClass>('FileDomain')
          .$get(id)
          .then((found) => {
            if (!found) return $q.reject('AvatarMixin.$setAvatar: Expected file domain object')
            this.$setDomainLink('avatar', found)
            return this.$save()
          })
      }

      getAvatarColor() {
        return AvatarColors.getColor(this.colorIndex())
      }

      getAvatarFontColor() {
        return AvatarColors.getFontColor(this.colorIndex())
      }

      /** Has the server keep the colour of a record that was made before records had one. */
      addAvatarColorToLegacy() {
        if (!FirebaseConnectionService.online) return $q.reject(OFFLINE)
        const { COLLECTION: collection } = this.$class
        const command = { method: 'avatars/legacy/color', collection, id: this.$id, avc: this.avc }
        return sendCommand(FirebaseQueueService, command)
      }

      /** Showing a record must not count as an edit: a colour drawn here is held as if it was stored. */
      private colorIndex() {
        if (AvatarColors.isColor(this.avc)) return this.avc
        const known = colors.get(this)
        const index = known ?? AvatarColors.getRand()
        const value = this.$$values.$value('avc')
        value.revert()
        value.hydrate(index)
        if (known === undefined) {
          colors.set(this, index)
          // It is asked for again at the next start.
          this.addAvatarColorToLegacy().catch(() => {})
        }
        return index
      }
    }
    return WithAvatar
  },
)

declare module '~/domain/entities/mixin' {
  interface DomainMixins {
    AvatarMixin: ServiceOf<typeof AvatarMixinProvider>
  }
}
