import type { Figure } from '../figure'
import { workInTheField } from './field-work'
import { measureQueueing } from './many-photos'

export const uploadFigures: Figure[] = [
  {
    name: 'Photos lost, damaged or doubled, of 200 taken while network, server and app fail',
    budget: 0,
    unit: 'photos',
    measure: workInTheField,
  },
  {
    name: 'Longest frame while 50 photos of 12 megapixels are queued',
    budget: 50,
    unit: 'ms',
    measure: measureQueueing,
  },
]
