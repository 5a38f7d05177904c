import { MILESTONE_COLLECTION } from './names'

/** Stands for the group of tasks without a milestone, as "Misc"; it is never saved. */
export const PLACEHOLDER_MILESTONE = {
  id: 'misc',
  $id: 'misc',
  collection: MILESTONE_COLLECTION,
  name: 'placeholder',
  $class: { COLLECTION: MILESTONE_COLLECTION },
} as const
