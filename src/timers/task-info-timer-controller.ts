import { map, type Observable, tap } from 'rxjs'
import type { Services } from '~/platform/services'
import { type ActiveTimer, isRunning } from './active-timer'
import { buildStartTimerPayload } from './start-timer'
import { buildTimerCommands, type TimedTask, watchTimer } from './task-timer'

/** All that is known of a timer, over what a host shows without one. */
export const propsFromModel = <Base extends object>(
  model: ActiveTimer | undefined,
  baseProps: Base,
): Base & Partial<ActiveTimer> & { isStarted?: boolean } =>
  model
    ? { ...baseProps, ...model, isStopped: model.isStopped === true, isStarted: isRunning(model) }
    : baseProps

/** The member's timer of one task, for pages of the legacy layer. */
export class TaskInfoTimerController {
  static readonly buildStartTimerPayload = buildStartTimerPayload

  private readonly commands
  private timer: ActiveTimer | undefined

  constructor(
    private readonly task: TimedTask,
    private readonly parentName: string,
    private readonly $ngRedux: Pick<Services['$ngRedux'], 'state$' | 'dispatch'>,
  ) {
    this.commands = buildTimerCommands($ngRedux.dispatch)
  }

  readonly onStart = () => this.commands.start(this.task, this.parentName, this.timer)
  readonly onPause = () => void this.commands.pause(this.timer)
  readonly onStop = () => void this.commands.stop(this.timer)

  /** The handlers act on the timer that was seen here last. */
  state$(): Observable<ReturnType<TaskInfoTimerController['toProps']>> {
    return watchTimer(this.$ngRedux.state$, this.task).pipe(
      tap((timer) => {
        this.timer = timer
      }),
      map((timer) => this.toProps(timer)),
    )
  }

  private toProps(timer: ActiveTimer | undefined) {
    const { onStart, onPause, onStop } = this
    return propsFromModel(timer, { isStopped: true, onStart, onPause, onStop })
  }
}
