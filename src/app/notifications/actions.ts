/*
 * Declares the actions that show and hide the panel and the button of the notifications, and those
 * that carry a new size or state. One prefix, built from the list's name, is common to them.
 */
import { makeActionCreator } from '~/state/action'
import type { NoteState } from './note'

export const NOTIFICATIONS_LIST_NAME = 'notifications'

const PREFIX = `@@${NOTIFICATIONS_LIST_NAME}`

export const showPanel = makeActionCreator(PREFIX, 'SHOW_PANEL')
export const hidePanel = makeActionCreator(PREFIX, 'HIDE_PANEL')
export const showButton = makeActionCreator(PREFIX, 'SHOW_BUTTON')
export const hideButton = makeActionCreator(PREFIX, 'HIDE_BUTTON')
export const updateSize = makeActionCreator<{ size: number }>(PREFIX, 'UPDATE_SIZE')
export const updateState = makeActionCreator<{ state: NoteState | null }>(PREFIX, 'UPDATE_STATE')
