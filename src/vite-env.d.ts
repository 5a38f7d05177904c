/// <reference types="vite/client" />

declare const __BUILD_DATE__: string

/**
 * Merges with Vite's own type. Every setting is optional, so callers must handle undefined.
 */
interface ImportMetaEnv {
  /**
   * The build configuration treats an unset or empty target as WEB.
   */
  readonly ORLIN_BUILD_TARGET?: 'WEB' | 'ANDROID' | 'IOS'
  readonly ORLIN_FBURL?: string
  readonly ORLIN_FIREBASE_API_KEY?: string
  readonly ORLIN_API_URL?: string
  readonly ORLIN_FILE_GATEWAY_API_URL?: string
  readonly ORLIN_ZIP_API_URL?: string
  readonly ORLIN_APP_URL?: string
  readonly ORLIN_FILESTACK_API_KEY?: string
  readonly ORLIN_FILESTACK_STORE?: string
  readonly ORLIN_APPLICATION_SERVER_PUBLIC_KEY?: string
  readonly ORLIN_GOOGLE_MAPS_KEY?: string
  readonly ORLIN_MAPS_URL?: string
  readonly ORLIN_OPEN_TOK_KEY?: string
  readonly ORLIN_GCM_SENDER_ID?: string
  /**
   * Arrives as text, so convert it before comparing it with a count.
   */
  readonly MAX_VIDEO_PARTICIPANTS?: string
  readonly ORLIN_TOS_URL?: string
  readonly ORLIN_PRIVACY_URL?: string
}
