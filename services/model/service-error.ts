import { InvalidData } from '../data/value'

/**
 * What a caller is told when something can't be done, over REST and through the queue alike. The
 * code is the key of a message that the client may show.
 */
export class ServiceError extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
    readonly code = 'server.default.error.message',
    private readonly more: object = {},
  ) {
    super(message)
  }

  toJSON() {
    const { code, statusCode, message } = this
    return { code, statusCode, message, ...this.more }
  }
}

/** What a member reads beside a field: a message key, and what it names. */
export interface FieldFault {
  code: string
  arguments?: object
}

/** Where a member may have entered what is wrong, the field is named. */
export const invalid = (message: string, field?: string, fault?: FieldFault) =>
  new ServiceError(
    400,
    message,
    'default.save.validation.message',
    fault && { fieldErrors: [{ field, ...fault }] },
  )

/** The client reads 401 as "not permitted". */
export const denied = (
  message = 'You do not have permission to do this.',
  code = 'failure.permission.message',
) => new ServiceError(401, message, code)

export const notFound = (message = 'There is no such record.') =>
  new ServiceError(404, message, 'failure.gone.message')

/** What a caller is told of a failure; what nobody foresaw is printed here. */
export function explain(error: unknown): ServiceError {
  if (error instanceof ServiceError) return error
  if (error instanceof InvalidData) return invalid(error.message)
  console.error(error)
  return new ServiceError(500, 'The services failed.')
}
