import type { Figure } from '../figure'
import { measureQueueing } from './many-photos'

export const uploadFigures: Figure[] = [
  {
    name: 'Longest frame while 50 photos of 12 megapixels are queued',
    budget: 50,
    unit: 'ms',
    measure: measureQueueing,
  },
]
