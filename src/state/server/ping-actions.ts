import { makeActionCreator } from '~/state/action'

const PREFIX = '@@serverStatus'

export const pingServer = makeActionCreator(PREFIX, 'PING_SERVER')
export const pingServerSuccess = makeActionCreator(PREFIX, 'PING_SERVER_SUCCESS')
/** The device is offline, or the server did not answer as expected. */
export const pingServerError = makeActionCreator(PREFIX, 'PING_SERVER_ERROR')
