import { CallCore, type CallCoreOptions } from './call-core'
import type { CallLine } from './call-line'

export type { CallCore, CallCoreOptions, CallStreams, Party } from './call-core'
export { STREAM_EVENTS } from './call-core'
export type { CallText, ScreenPoint, StreamKind } from './call-line'

/** The call service has a large client of its own, which loads with the first call. */
async function openLine({ credentials }: CallCoreOptions): Promise<CallLine> {
  if (!credentials.apiKey) return new (await import('./tab-line')).TabLine(credentials)
  return new (await import('./vendor-line')).VendorLine(credentials)
}

/** Without the key of a call service the pages of one browser can call each other. */
export const createCallCore = (options: CallCoreOptions) =>
  new CallCore(options, () => openLine(options))
