/** So much must be left of a code for whoever opens it to sign up and answer. */
const LEAST_TIME = 5 * 60_000

export const inviteIsValid = ({ expires }: { expires?: Date | null }) =>
  Boolean(expires) && Number(expires) - Date.now() > LEAST_TIME
