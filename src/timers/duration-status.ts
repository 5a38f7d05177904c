/** How the time of a timer stands against the time that its task may take. */
export class TimerDurationStatus {
  static readonly NORMAL = new TimerDurationStatus('NORMAL')
  static readonly NEAR_DUE = new TimerDurationStatus('NEAR_DUE')
  static readonly OVER_DUE = new TimerDurationStatus('OVER_DUE')

  private constructor(readonly val: 'NORMAL' | 'NEAR_DUE' | 'OVER_DUE') {}

  static valueOf(status?: unknown): TimerDurationStatus | undefined {
    const { NORMAL, NEAR_DUE, OVER_DUE } = TimerDurationStatus
    return [NORMAL, NEAR_DUE, OVER_DUE].find((one) => one === status || one.val === status)
  }
}
