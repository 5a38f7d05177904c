import { getLinkId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { mergeRoleData, type RoleData } from './role-data'
import type { MemberRoles } from './roles/member-roles'
import { SCOPES, type Scope } from './scopes'

const { organization, project, task, assetTask } = SCOPES

type RecordWithPrivacy = object & { isPrivate?: boolean | null }

/** Finds the role data of any record, whichever is the current one. They say nothing of locks. */
export class RoleDataFinder {
  constructor(
    private readonly roles: MemberRoles,
    private readonly $domain: Pick<Services['$domain'], 'getDomain'>,
  ) {}

  async ofOrganization(id: string | null): Promise<RoleData> {
    return organization.toRoleData(await this.findRole(organization, id))
  }

  async ofProject(id: string | null) {
    const record = await this.load(project, id)
    return this.merge(
      this.ofOrganization(getLinkId(record, 'organization')),
      this.ofRecord(project, id, record),
    )
  }

  async ofTask(id: string | null) {
    const record = await this.load(task, id)
    return this.merge(this.ofProject(getLinkId(record, 'project')), this.ofRecord(task, id, record))
  }

  async ofAssetTask(id: string | null) {
    const record = await this.load(assetTask, id)
    const parent = getLinkId(record, 'task')
    return this.merge(
      this.ofProject(getLinkId(record, 'project')),
      ...(parent ? [this.ofTask(parent)] : []),
      this.ofRecord(assetTask, id, record),
    )
  }

  /** The instance of a record; it rejects when there is none. */
  async load({ collection }: Scope, id: string | null): Promise<RecordWithPrivacy> {
    const record = id && (await this.$domain.getDomain(collection).$get(id))
    if (!record) throw new Error(`There is no record "${id}" in ${collection}`)
    return record
  }

  /** In a public record nobody's role there counts. */
  private async ofRecord(scope: Scope, id: string | null, { isPrivate }: RecordWithPrivacy) {
    const role = isPrivate ? await this.findRole(scope, id) : null
    return scope.toRoleData(role, Boolean(isPrivate))
  }

  /** Whoever may not ask for their role has none. */
  private findRole(scope: Scope, id: string | null) {
    return id ? this.roles.find(scope, id).catch(() => null) : Promise.resolve(null)
  }

  private async merge(...parts: Promise<RoleData>[]) {
    return mergeRoleData(await Promise.all(parts))
  }
}
