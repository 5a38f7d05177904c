import type { Feature } from '../model/feature'
import { organizations } from './organizations'
import { queue } from './queue'
import { roles } from './roles'
import { system } from './system'
import { users } from './users'

export const features: Feature[] = [system, queue, roles, users, organizations]
