/** The app-wide events on the `EventBus`. */
export const GlobalEvents = {
  /** {id, value} while a user is signed in, no payload once signed out. */
  UserChanged: 'event:UserChanged',
  /** The user record, after each successful sign-in. */
  UserAvailable: 'event:UserAvailable',
  /** The queue's record of the file, which carries `modelId`. */
  FileUploadError: 'event:FileUploadError',
} as const
