/** The server replaces this with its own clock when it stores the value. */
export const SERVER_TIMESTAMP = Object.freeze({ '.sv': 'timestamp' })

export const isServerTimestamp = (value: unknown) =>
  typeof value === 'object' &&
  value !== null &&
  (value as Partial<typeof SERVER_TIMESTAMP>)['.sv'] === 'timestamp'
