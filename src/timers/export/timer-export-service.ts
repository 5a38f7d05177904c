/*
 * Opens the export dialog for an organization, project, asset or task by dispatching `showModal`
 * with two things: a filter that says whose time is meant, and the names to show for it.
 * Organization, project and asset come from the redux state through selectors, whereas tasks and
 * asset projects are loaded first. Every way ends in `open`, the one place that dispatches. If the
 * model or its parent is missing, nothing is opened.
 */
import { getAsset, getOrganization, getProject } from '~/app/model/selectors'
import { type MenuEntry, menuEntry } from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import { getCollection, getId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { getFullName } from '~/projects/domain/asset-project'
import type { RootState } from '~/state/root-state'
import { buildLogger } from '~/timers/logger'
import { timerExportActions } from '~/timers/store/timer-export'
import type { TargetFilter, TimerExportTarget } from '~/timers/timer-export-state'

const logger = buildLogger('services')

type Task = InstanceType<Services['TaskDomain']>
type AssetTask = InstanceType<Services['AssetTaskDomain']>

/** Opens the export of working time for what is on the screen. */
export class TimerExportService {
  /**
   * AngularJS injects by position, so these names must keep the order of the constructor's
   * parameters.
   */
  static readonly $inject = ['$ngRedux', 'AssetProjectDomain', 'AssetDomain']

  constructor(
    private readonly $ngRedux: Services['$ngRedux'],
    private readonly AssetProjectDomain: Services['AssetProjectDomain'],
    private readonly AssetDomain: Services['AssetDomain'],
  ) {}

  /** Adds the export to the commands of a menu, where the app can save files of its own. */
  buildContextAction(actions: MenuEntry[], handler: () => unknown) {
    // Outside the web build the handler becomes `false` and no entry is added. The given array
    // itself is extended and returned.
    actions.push(...menuEntry('tasks.details.context.export.timer.label', isWebBuild() && handler))
    return actions
  }

  exportOrganization() {
    this.exportModel(getOrganization, 'organization', (org) => ({ org }))
  }

  exportProject() {
    this.exportModel(getProject, 'project', (project) => ({ project }))
  }

  exportAsset() {
    this.exportModel(getAsset, 'asset', (asset) => ({ asset }))
  }

  /** An asset within one of its projects. */
  async exportAssetProject(id: string) {
    try {
      const found = await this.AssetProjectDomain.$get(id)
      // `project` and `asset` are read only after this; before it they may not be there yet.
      await found?.$loaded()
      const { project, asset } = found ?? {}
      if (!project || !asset) return
      this.open(
        { project: project.$id, asset: asset.$id },
        { name: getFullName(project, asset) ?? '', typeName: 'project' },
      )
    } catch (err) {
      logger.error({ err }, 'Failed to retrieve asset project data')
    }
  }

  async exportTask(task: Task) {
    await task.$loaded()
    // The project gives the parent's name in the heading, so a task without one is not exported.
    if (task.project) this.openTask(task, task.name, task.project.name)
    else console.warn('No project found')
  }

  async exportAssetTask(task: AssetTask) {
    await task.$loaded()
    const asset = await this.AssetDomain.$get(task.ast)
    // Without the asset or the project there is no full name, and that alone decides whether the
    // dialog opens.
    const parentName = getFullName(task.project, asset, null)
    // The task's own name comes first, then that of its template, then an empty one.
    if (parentName) this.openTask(task, task.name || (task.task?.name ?? ''), parentName)
    else console.warn('No asset project found')
  }

  /**
   * The common way for what the state already holds. `typeName` serves both the heading and the
   * warning, and `toFilter` puts the id under the key that fits the model.
   */
  private exportModel(
    getModel: (state: RootState) => { $id: string; name?: string | null } | null,
    typeName: TimerExportTarget['targetData']['typeName'],
    toFilter: (id: string) => TargetFilter,
  ) {
    const model = getModel(this.$ngRedux.getState())
    if (model) this.open(toFilter(model.$id), { name: model.name ?? '', typeName })
    else console.warn(`No ${typeName} loaded`)
  }

  private openTask(task: object, name: string, parentName: string) {
    const target = { id: getId(task) ?? '', collection: getCollection(task) ?? '' }
    this.open({ target }, { name, typeName: 'task', parentName, parentType: 'project' })
  }

  private open(targetFilter: TargetFilter, targetData: TimerExportTarget['targetData']) {
    this.$ngRedux.dispatch(timerExportActions.showModal({ targetFilter, targetData }))
  }
}

/**
 * Merges the service into the shared `Services` type. The key has to match the name under which
 * the Angular module registers it.
 */
declare module '~/platform/services' {
  interface Services {
    timerExportService: TimerExportService
  }
}
