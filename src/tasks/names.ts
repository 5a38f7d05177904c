export const TASK_COLLECTION = 'tasks'
export const ASSET_TASK_COLLECTION = 'asset-tasks'
