/*
 * Declares the chat feature as one object that joins stored records, lists, routes and commands to
 * the handlers of the neighbouring modules. A chat is made by linking a record and takes that
 * record's id; messages then hang on the chat, and a video call is kept as fields of it. Routes
 * and commands lead to the same handlers, so linking and posting follow the same rules either way.
 * The lists give links or records, which the settings beside them name, search and sort.
 */
import { type Feature, linkTo, nobody, readId, readLinked } from '../../model'
import { addChats } from '../samples/chats'
import { callDoor } from './call-lines'
import {
  COMMENTABLE,
  CONVERSATIONS,
  changeSubscription,
  inChat,
  linkChat,
  listFollowed,
  renameChat,
  showChat,
  viewOfChat,
} from './channels'
import { COMMENTS, listFollowers, listMessages, postMessage, viewOfMessage } from './messages'
import {
  changeRecording,
  inviteToSession,
  joinSession,
  leaveSession,
  startSession,
} from './video-sessions'

/**
 * Both collections refuse these three to everybody, so changes go through the handlers below.
 * Those keep things in step that belong together: a post, for example, also sets the chat's count
 * and latest message and tells its followers.
 */
const closed = { create: nobody, update: nobody, delete: nobody }

/**
 * As `idFrom` and `partOf` both name the target, the chat's id is the record's id, and the chat is
 * part of that record.
 */
export const chat: Feature = {
  collections: [
    {
      name: CONVERSATIONS,
      fields: {
        target: { type: 'link', to: COMMENTABLE, required: true },
        org: { type: 'id', to: 'organizations', required: true },
        // Joined of the names around it.
        name: { type: 'prose' },
        latestComment: { type: 'link', to: COMMENTS },
        commentCount: { type: 'number' },
        metadata: { type: 'record' },
        session: { type: 'text' },
        sessionStarted: { type: 'boolean' },
        sessionParticipants: { type: 'record' },
      },
      partOf: 'target',
      idFrom: 'target',
      rights: closed,
      belongsTo: [{ link: 'target', list: 'conversation' }],
      mutual: [{ list: 'subscribers', with: 'users', theirList: 'conversations-subscriptions' }],
      view: viewOfChat,
    },
    {
      name: COMMENTS,
      fields: {
        conversation: { type: 'link', to: CONVERSATIONS, required: true },
        org: { type: 'id', to: 'organizations', required: true },
        message: { type: 'prose', required: true },
        callouts: { type: 'list' },
      },
      partOf: 'conversation',
      rights: closed,
      belongsTo: [{ link: 'conversation', list: COMMENTS, channel: 'messages' }],
      view: viewOfMessage,
    },
  ],
  lists: [
    {
      path: 'chat-channels/:parent/messages',
      entries: listMessages,
      // With the last first, page 0 holds the newest messages.
      sortedBy: ({ dateCreated }) => Number(dateCreated),
      isLastFirst: true,
      sync: postMessage,
    },
    { path: 'chat-channels/:parent/subscribers', entries: listFollowers },
    {
      path: 'next/chat-channels',
      entries: listFollowed,
      // The search looks at `name` alone, so the parent's name is added to it here. A chat
      // `As-built drawings` in the project `Masts before winter` is searched as `As-built drawings
      // Masts before winter` and is found by `winter`. The entry that the caller gets keeps its
      // own name.
      named: (_store, { name, metadata, ...chat }) => ({
        ...chat,
        name: `${name} ${(metadata as { parentName?: string } | undefined)?.parentName ?? ''}`,
      }),
      searched: ['name'],
      // A post writes to the chat's record too, so a chat with news moves to the front.
      sortedBy: ({ lastUpdated }) => Number(lastUpdated),
      isLastFirst: true,
    },
  ],
  nodes: [
    // A refusal tells the app that a record has no chat yet.
    {
      path: `${CONVERSATIONS}/:chat`,
      // `readLinked` gives null instead of throwing, and that becomes a plain refusal.
      read: (context, { chat = '' }) => readLinked(context, inChat(chat)) !== null,
    },
  ],
  routes: {
    'GET /chat-channels/:channel': (context, { channel }) => showChat(context, channel),
    'POST /chat-channels/_link': linkChat,
    'PATCH /chat-channels/:channel': (context, { channel }) => renameChat(context, channel),
    'PUT /chat-channels/:channel/subscription': changeSubscription(true),
    'DELETE /chat-channels/:channel/subscription': changeSubscription(false),
    [`PUT /${CONVERSATIONS}/:channel/subscription`]: changeSubscription(true),
    [`DELETE /${CONVERSATIONS}/:channel/subscription`]: changeSubscription(false),
    'POST /chat-channels/:channel/video-sessions/create': startSession,
    'POST /chat-channels/:channel/video-sessions/start': startSession,
    'POST /chat-channels/:channel/video-sessions/join': joinSession,
    'POST /chat-channels/:channel/video-sessions/invite': inviteToSession,
    'DELETE /chat-channels/:channel/video-sessions/participants': leaveSession,
    'POST /chat-channels/:channel/video-sessions/archive': changeRecording,
    'DELETE /chat-channels/:channel/video-sessions/archive': changeRecording,
  },
  commands: {
    'chat/linked/create': linkChat,
    'chat/post': (context, input) =>
      linkTo(COMMENTS, postMessage(context, readId(input.conversation), input).id),
  },
  doors: { 'video-calls': callDoor },
  samples: addChats,
}
