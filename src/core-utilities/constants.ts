import { version } from '../../package.json'

const settings = import.meta.env

/** The host that served the page; phone builds have none and need every address as a setting. */
const origin =
  typeof location === 'undefined' || !location.origin.startsWith('http') ? '' : location.origin
const address = (setting: string | undefined) => (setting || origin).replace(/\/+$/, '')

export const ENVIRONMENTS = {
  DEVELOP: 'development',
  TEST: 'test',
  PRODUCTION: 'production',
} as const

export const ENVIRONMENT: string = settings.MODE
export const LOG_LEVEL = 'error'
export const CLIENT_VERSION = version
export const BUILD_DATE: string = __BUILD_DATE__
export const APP_NAME = 'Orlin Projects'

export const APP_URL = `${address(settings.ORLIN_APP_URL)}/`
export const FBURL = address(settings.ORLIN_FBURL)
export const API_URL = address(settings.ORLIN_API_URL)
export const FILE_GATEWAY_API_URL = address(settings.ORLIN_FILE_GATEWAY_API_URL)
export const ZIP_API_URL = address(settings.ORLIN_ZIP_API_URL)

export const ROOT_API_COLLECTION = '_root-api-queue'
export const ROOT_API_SPEC = 'default_api'

export const FILESTACK_API_KEY = settings.ORLIN_FILESTACK_API_KEY ?? ''
export const FILESTACK_STORE = settings.ORLIN_FILESTACK_STORE ?? ''
export const APPLICATION_SERVER_PUBLIC_KEY = settings.ORLIN_APPLICATION_SERVER_PUBLIC_KEY ?? ''
export const GOOGLE_MAPS_KEY = settings.ORLIN_GOOGLE_MAPS_KEY ?? ''
/** The script of the maps service; the local services have one that knows a few places. */
export const MAPS_SCRIPT_URL = settings.ORLIN_MAPS_URL || `${origin}/maps/api/js`
export const OPEN_TOK_KEY = settings.ORLIN_OPEN_TOK_KEY ?? ''

/** The app has short pages of its own for whoever runs it without theirs. */
export const TOS_URL = settings.ORLIN_TOS_URL || `${origin}/#/legal/terms-of-service`
export const PRIVACY_URL = settings.ORLIN_PRIVACY_URL || `${origin}/#/legal/privacy`

export const MAX_VIDEO_PARTICIPANTS = Number(settings.MAX_VIDEO_PARTICIPANTS) || 5
export const LANDING_VIEW = 'app.user-home'

export const APP_ENV = { LOG_LEVEL, FILESTACK_API_KEY, FILESTACK_STORE, CLIENT_VERSION, BUILD_DATE }
