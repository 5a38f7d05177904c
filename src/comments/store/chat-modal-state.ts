import type { ChatChannel } from '~/comments/chat-records'
import type { RecordLink } from '~/core-utilities/links'
import { ReduxRequest, type ReduxRequestState } from '~/state/requests/redux-request'
import { ViewMode } from '~/state/view-mode'

/** What opens the chat: a channel, or the record that it is about. */
export interface ShownChat {
  /** Of the channel; null until it is known. */
  parentId: string | null
  channel: ChatChannel | null
  target?: RecordLink
  /** The chat leads to the record that it is about. */
  allowNav?: boolean
}

interface ChatModalFields extends ShownChat {
  err: unknown
  /** Of the channel. */
  mode: ViewMode
  permissionsErr: unknown
  permissionsMode: ViewMode
  /** Null until it is known. */
  allowVideoChat: boolean | null
  updateSubscription: ReduxRequestState
}

export interface ChatModalState extends ChatModalFields {
  isShowingModal: boolean
}

export const initialState: ChatModalState = {
  isShowingModal: false,
  parentId: null,
  channel: null,
  err: null,
  mode: ViewMode.LOADING,
  permissionsErr: null,
  permissionsMode: ViewMode.LOADING,
  allowVideoChat: null,
  updateSubscription: ReduxRequest.initialState,
}
