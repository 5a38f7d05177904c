/**
 * Tells which platform the app was built for, from a setting read at build time.
 */
const PREFIX = '@@build-target/'

export const ANDROID_BUILD = `${PREFIX}ANDROID`
export const IOS_BUILD = `${PREFIX}IOS`
export const WEB_BUILD = `${PREFIX}WEB`

/**
 * An unset or empty setting counts as WEB.
 */
export const BUILD_TARGET = `${PREFIX}${import.meta.env.ORLIN_BUILD_TARGET || 'WEB'}`

export const isAndroidBuild = () => BUILD_TARGET === ANDROID_BUILD
export const isIosBuild = () => BUILD_TARGET === IOS_BUILD
export const isPhoneBuild = () => isAndroidBuild() || isIosBuild()
export const isWebBuild = () => BUILD_TARGET === WEB_BUILD
