/** What the sign-in service says of a refused log-in; older answers use other names. */
interface Refusal {
  code?: unknown
  error?: unknown
  message?: unknown
  description?: unknown
  errorDescription?: unknown
}

/** The message key that tells the member why a log-in failed. */
export function getErrorCode(refusal?: Refusal | null) {
  const { code } = refusal ?? {}
  const message = refusal?.error || refusal?.message
  const description = refusal?.description || refusal?.errorDescription
  if (
    description === 'Wrong email or password.' ||
    message === 'access_denied' ||
    code === 'access_denied'
  )
    return 'auth.error.credentials.message'
  return code === 'unauthorized' && description === 'user is blocked'
    ? 'auth.error.blocked.message'
    : 'auth.error.other.message'
}
