/*
 * Builds the service that writes a new user's profile below the users collection. A sign-in by
 * another service is first reshaped by createSocialProfile, then takes the same way as any
 * profile: createProfile checks it, fills the gaps, writes it and gives its reference.
 */
import type angular from 'angular'
import { USER_COLLECTION } from '~/auth/names'
import { verifyProperties } from '~/core-utilities/misc'
import type { DatabaseReference } from '~/platform/realtime-database'
import { injectable } from '~/platform/services'

interface Profile {
  id: string
  email?: string | null
  provider?: string
  displayName: string
  firstName?: string | null
  lastName?: string | null
  picture?: string | null
  /** Which of these others may see. */
  publicAttrs?: Record<string, boolean>
}

/** Who has signed in by another service: what that one tells stands under its name. */
interface SocialSignIn {
  uid: string
  email?: string | null
  provider: string
  [provider: string]: unknown
}

interface SocialProfile {
  displayName: string
  cachedUserProfile?: { given_name?: string; family_name?: string; picture?: string }
}

/**
 * Used when a profile brings no publicAttrs of its own. A given object replaces this one as a
 * whole and is not merged with it.
 */
const PUBLIC_ATTRIBUTES = {
  displayName: true,
  joinedDate: true,
  firstName: false,
  lastName: false,
  email: false,
  picture: true,
}

/** Writes the public profile of a new user, and gives its place in the database. */
export interface UserProfileService {
  createProfile(profile: Profile): angular.IPromise<DatabaseReference>
  createSocialProfile(user: SocialSignIn): angular.IPromise<DatabaseReference>
}

export const buildUserProfileService = injectable(
  ['FirebaseUtil', '$q'],
  (database, $q): UserProfileService => {
    // The work starts inside then, so a failed check rejects the promise instead of throwing at
    // the caller.
    const createProfile = (profile: Profile) =>
      $q.resolve().then(() => {
        const { id, email, provider, displayName, firstName, lastName, picture } = profile
        const needed =
          provider === 'password' ? ['id', 'email', 'displayName'] : ['id', 'displayName']
        verifyProperties(profile, needed, 'profile')
        const path = [USER_COLLECTION, id]
        // Missing parts become null, because the Firebase Realtime Database does not accept
        // undefined in a write.
        const record = {
          displayName,
          firstName: firstName || null,
          lastName: lastName || null,
          email: email ?? null,
          picture: picture || null,
          publicAttrs: profile.publicAttrs ?? PUBLIC_ATTRIBUTES,
        }
        // The reference is given only after the write has succeeded.
        return database.set(path, record).then(() => database.firebaseRef(path))
      })

    return {
      createProfile,
      createSocialProfile({ uid, email, provider, ...services }: SocialSignIn) {
        // For the provider 'p1' the details are read from the user's property p1. The provider is
        // not passed on to createProfile, so a missing email is stored as null and not refused.
        const { displayName, cachedUserProfile } = services[provider] as SocialProfile
        return createProfile({
          id: uid,
          email,
          displayName,
          firstName: cachedUserProfile?.given_name,
          lastName: cachedUserProfile?.family_name,
          picture: cachedUserProfile?.picture,
        })
      },
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    UserProfileService: UserProfileService
  }
}
