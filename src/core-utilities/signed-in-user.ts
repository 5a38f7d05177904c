type UserIdSource = () => string | null | undefined

let source: UserIdSource = () => null

/** The sign-in area owns the id of the signed-in member; the layers below read it here. */
export const provideSignedInUserId = (next: UserIdSource) => {
  source = next
}

export const getSignedInUserId = () => source() || null
