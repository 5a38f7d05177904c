/** An access list is checked again after this time, or when the member's role has changed. */
export const ACL_UPDATE_TTL = 5 * 60 * 1000

/** The role that a member had in a record when their access list there was last checked. */
export class AclUpdatesCache {
  private readonly entries = new Map<string, { roleId: string; expiresAt: number }>()

  get(key: string) {
    const entry = this.entries.get(key)
    return entry && entry.expiresAt > Date.now() ? entry.roleId : null
  }

  put(key: string, roleId: string) {
    this.entries.set(key, { roleId, expiresAt: Date.now() + ACL_UPDATE_TTL })
  }
}

export const orgAclUpdatesCache = new AclUpdatesCache()
export const projectAclUpdatesCache = new AclUpdatesCache()
export const taskAclUpdatesCache = new AclUpdatesCache()
export const assetTaskAclUpdatesCache = new AclUpdatesCache()
