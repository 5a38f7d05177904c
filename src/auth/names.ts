export const USER_CLASS_NAME = 'UserDomain'
export const USER_COLLECTION = 'users'
