/** The phone's plugins answer by callbacks; this waits for whichever comes. */
export const answerOf = <Result>(
  ask: (succeed: (result: Result) => void, fail: (error: unknown) => void) => void,
) => new Promise<Result>(ask)
