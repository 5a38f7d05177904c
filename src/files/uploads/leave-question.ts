/** Asks members whether they really want to go, as their files would not be sent. */
export const getLeaveQuestion = (count: number) =>
  `You are currently uploading ${count} ${count === 1 ? 'file' : 'files'}, are you sure you want to leave?`
