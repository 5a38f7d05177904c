import type { Feature } from '../model'
import { activityFeed } from './activity-feed'
import { assets } from './assets'
import { calendar } from './calendar'
import { chat } from './chat'
import { dataTags } from './data-tags'
import { files } from './files'
import { forms } from './forms'
import { invitations } from './invitations'
import { maps } from './maps'
import { members } from './members'
import { milestones } from './milestones'
import { notifications } from './notifications'
import { organizations } from './organizations'
import { personnel } from './personnel'
import { plans } from './plans'
import { presence } from './presence'
import { priorities } from './priorities'
import { projects } from './projects'
import { queue } from './queue'
import { requirements } from './requirements'
import { roles } from './roles'
import { system } from './system'
import { tasks } from './tasks'
import { timers } from './timers'
import { todoMessages } from './todo-messages'
import { users } from './users'

/** Each after those whose records it links to: sample data are made in this order. */
export const features: Feature[] = [
  system,
  queue,
  roles,
  users,
  organizations,
  members,
  invitations,
  personnel,
  presence,
  assets,
  maps,
  forms,
  dataTags,
  projects,
  milestones,
  tasks,
  timers,
  priorities,
  calendar,
  plans,
  notifications,
  files,
  requirements,
  chat,
  todoMessages,
  activityFeed,
]
