import { pushId } from '../data/push-id'

/** No mail leaves this machine: letters lie here, and whoever runs the server is shown them. */
export const OUTBOX = '_outbox'

export const letter = (to: string, text: string) =>
  [`${OUTBOX}/${pushId()}`, { to, text, date: Date.now() }] as const
