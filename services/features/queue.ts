import { type Context, type Feature, isBranch, type Value } from '../model'

export const QUEUE = '_root-api-queue'

const isSender = ({ uid }: Context, task: Value | null) =>
  uid !== '' && isBranch(task) && task.user === uid

/** Commands that clients leave in the database; the worker carries them out. */
export const queue: Feature = {
  records: {
    [`${QUEUE}/specs/default_api`]: {
      in_progress_state: 'in_progress',
      finished_state: 'finished',
      error_state: 'error',
      timeout: 300_000,
      retries: 0,
    },
  },
  nodes: [
    { path: `${QUEUE}/specs`, read: ({ uid }) => uid !== '' },
    {
      path: `${QUEUE}/tasks/:key`,
      read: (context, { key }) => {
        const task = context.store.read(`${QUEUE}/tasks/${key}`)
        return context.uid !== '' && (task === null || isSender(context, task))
      },
      // A sender hands in a task and takes it away; the state is the worker's.
      write(context, _keys, draft, before) {
        const after = draft()
        return before === null
          ? after === null || (isSender(context, after) && !(isBranch(after) && after._state))
          : after === null && isSender(context, before)
      },
    },
  ],
}
