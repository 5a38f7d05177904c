import { asyncStorage } from '~/core-utilities/storage'
import { isUsable } from './session-token'

const keyOf = (sessionId: string) => `VIDEO_SESSION_TOKEN_${sessionId}`

/** Keeps the tokens of calls on the device: the tab of a call finds the one that another tab was given. */
export class VideoSessionService {
  /** Null also for one that has run out. */
  async getToken(sessionId: string): Promise<string | null> {
    const token = await asyncStorage.getItem<string>(keyOf(sessionId))
    return isUsable(token) ? token : null
  }

  /** False for what is no token, or none any more. */
  async setToken(sessionId: string, token: unknown): Promise<boolean> {
    if (!isUsable(token)) return false
    await asyncStorage.setItem(keyOf(sessionId), token)
    return true
  }

  removeToken = (sessionId: string) => asyncStorage.removeItem(keyOf(sessionId))
}

declare module '~/platform/services' {
  interface Services {
    videoSessionService: VideoSessionService
  }
}
