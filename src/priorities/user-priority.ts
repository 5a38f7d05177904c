/** How much something matters to a member; the numbers are the server's own. */
export const USER_PRIORITY = {
  NONE: 0,
  /** Put among the member's priorities by the server. */
  AUTO_PINNED: 1,
  /** Pinned by the member. */
  PINNED: 2,
} as const

export type UserPriority = (typeof USER_PRIORITY)[keyof typeof USER_PRIORITY]

type Level = number | null | undefined

/** What a press on a pin asks for. */
export const getToggledPriority = (priority: Level) =>
  priority === USER_PRIORITY.PINNED ? USER_PRIORITY.AUTO_PINNED : USER_PRIORITY.PINNED

/**
 * What a pin becomes when a level is asked for. Without its pin a record is only as important as the
 * server finds it; where that is not at all, the pin has to go.
 */
export const getNextPriority = (asked: Level, serverPriority: Level) =>
  asked === USER_PRIORITY.PINNED ? asked : serverPriority || USER_PRIORITY.NONE
