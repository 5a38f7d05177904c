const CODE_NAMES = [
  'NOT_FOUND_ERR',
  'SECURITY_ERR',
  'ABORT_ERR',
  'NOT_READABLE_ERR',
  'ENCODING_ERR',
  'NO_MODIFICATION_ALLOWED_ERR',
  'INVALID_STATE_ERR',
  'SYNTAX_ERR',
  'INVALID_MODIFICATION_ERR',
  'QUOTA_EXCEEDED_ERR',
  'TYPE_MISMATCH_ERR',
  'PATH_EXISTS_ERR',
]

interface FileError {
  fileError?: string
  message?: string
}

/** The phone's file system fails with bare numbers; this gives them their names. */
export function toFileError(error: unknown): FileError {
  const { code, message } = (error ?? {}) as { code?: number; message?: string }
  return {
    ...(code ? { fileError: CODE_NAMES[code - 1] } : {}),
    ...(message ? { message } : {}),
  }
}
