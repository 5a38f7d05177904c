/** For tests: these records are the current ones, and no other is on its way. */
export const stateWith = (model: object) => ({ model, choices: { pending: {} } })
