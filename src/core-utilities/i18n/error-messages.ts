import type { MessageKey } from '~/i18n/en'

/** For a request that the server refused with status 400. */
export const ERROR_400: MessageKey = 'default.save.validation.message'

/** For every failure that has no message of its own. */
export const ERROR_500: MessageKey = 'server.default.error.message'

/** With which status a command, a request or a phone's transfer was refused: each has its own name for it. */
export const getErrorStatus = (error: unknown): number | undefined => {
  const { statusCode, status, http_status: ofTransfer } = Object(error)
  const given = statusCode || (status ?? ofTransfer)
  return typeof given === 'number' ? given : undefined
}

export const getDeleteErrorMessage = (status?: number): MessageKey =>
  status === 401 ? 'delete.permission.denied.message' : ERROR_500

/** The message that a failure names by its code. Databases and devices have codes of other kinds. */
export const getNamedMessage = (error: unknown): string | undefined => {
  const { code } = Object(error)
  return typeof code === 'string' && code.includes('.') ? code : undefined
}
