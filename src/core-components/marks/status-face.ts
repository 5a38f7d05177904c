/** Projects write one status in their own way; it looks as that of a task does. */
export const getStatusFace = (status: string) =>
  status === 'has_rejections' ? 'has_rejection' : status

export const getStatusLabel = (status: string) => `status.${getStatusFace(status)}.label`
