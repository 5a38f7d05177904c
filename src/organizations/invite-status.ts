const STATUSES = {
  ERROR_BLACKLIST: 'error_blacklist',
  ERROR_FAILED_TO_DELIVER: 'error_failed_to_deliver',
  PENDING: 'pending',
  EMAIL_SENT: 'email_sent',
  CANCELLED: 'cancelled',
  REJECTED: 'rejected',
  ACCEPTED: 'accepted',
} as const

const { PENDING, CANCELLED, REJECTED, ACCEPTED } = STATUSES

type InviteStatus = (typeof STATUSES)[keyof typeof STATUSES]

/** Where the server writes it, an invitation may stand anywhere in between, too. */
export const ALL_INVITE_STATUSES: readonly InviteStatus[] = Object.values(STATUSES)

/** How far an invitation has come. */
export const INVITE_STATUS = {
  ...STATUSES,
  /** Those that a client knows how to set. */
  toList: (): InviteStatus[] => [PENDING, CANCELLED, REJECTED, ACCEPTED],
  /** Nothing can follow any more but its deletion. */
  complete: (status?: string | null) =>
    [CANCELLED, REJECTED, ACCEPTED].some((final) => final === status),
} as const

declare module '~/platform/services' {
  interface Services {
    INVITE_STATUS: typeof INVITE_STATUS
  }
}
