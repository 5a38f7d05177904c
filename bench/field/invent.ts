import { randomBytes } from 'node:crypto'
import type { Fault } from '../../services/faults'

const STATUSES = [401, 403, 404, 408, 409, 429, 500, 503]

export const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
export const between = (least: number, most: number) => least + Math.random() * (most - least)
export const pick = <Item>(items: readonly Item[]) =>
  items[Math.floor(Math.random() * items.length)] as Item

/** In bytes: so much the app keeps of what was seen. */
export const SEEN = 20_000_000

export const inventPictures = () => randomBytes(SEEN / 2).toString('hex')

/** Whatever may befall the next call. */
export function inventFault(path: string): Fault {
  const faults: Omit<Fault, 'path'>[] = [{ status: pick(STATUSES) }, { delay: 1500 }]
  // A command that nobody takes is given up only after two minutes.
  if (!path.startsWith('queue/')) faults.push({ isCut: true }, { isAnswerLost: true })
  return { path, ...pick(faults) }
}

export const inventPhoto = () => randomBytes(between(20_000, 200_000))
