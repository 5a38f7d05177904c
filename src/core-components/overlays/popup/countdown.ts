/*
 * Holds the state of a countdown, which each tick of an interval moves on.
 */
import type angular from 'angular'

/** Counts down the seconds until a popup's OK counts. */
export class CountdownConfirmController {
  confirmEnabled = false

  constructor(
    /** Whole seconds left */
    public duration: number,
    private readonly label: string,
  ) {}

  getConfirmLabel() {
    // With 3 seconds left, "OK" reads "OK (3)"; at 0 it is plain.
    return this.duration > 0 ? `${this.label} (${this.duration})` : this.label
  }

  start($interval: angular.IIntervalService, onTick: () => void) {
    // `$interval` repeats endlessly for a count of 0, so `duration` must be positive here.
    const timer = $interval(
      () => {
        this.duration--
        this.confirmEnabled = this.duration <= 0
        onTick()
      },
      1000,
      this.duration,
    )
    return () => $interval.cancel(timer)
  }
}
