import type { Journey } from './journey'
import { leftDialogs } from './left-dialogs'
import { leftForms } from './left-forms'

/** Leaves what was begun, each in a browser of its own, and finds it where it belongs. */
export const leaveAndComeBack: Journey = {
  name: 'Leave dialogs and forms, and come back',
  provokes: [/status of 500/],
  async walk(visit) {
    await Promise.all([...leftForms, ...leftDialogs].map((way) => way(visit)))
  },
}
