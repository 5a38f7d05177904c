/**
 * Texts for conversations, comments on channels and video calls, looked up by message key. The
 * object is spread into `english`, so a key here must not stand in another text file. A name in
 * braces is a parameter that the caller has to pass. The two texts with `count` choose their
 * wording by ICU plural: a count of 1 gives "1 message is not sent yet", a count of 3 gives "3
 * messages are not sent yet".
 */
export const chat = {
  'user.conversations.header.label': 'Chat',
  'comments.channels.none.message': 'Chats that you follow appear here.',
  'user.conversations.placeholder': 'No conversations yet.',
  'user.conversations.remove.label': 'Remove from my list',

  'comments.author.self.label': 'Me',
  'comments.draft.label': 'Draft:',
  'comments.header.label': 'Comments',
  'comments.post.label': 'Post',
  'comments.settings.label': 'Channel Settings',
  'comments.subscribe.label': 'Subscribe',
  'comments.subscribe.message': 'Subscribe to channel',
  'comments.subscribers.label': 'Channel Members',
  'comments.unsubscribe.label': 'Unsubscribe',
  'comments.unsubscribe.message': 'Unsubscribe from channel',
  'comments.unstored.message':
    '{count, plural, one{1 message is} other{# messages are}} not sent yet',
  'comments.waiting.message':
    '{count, plural, one{1 message waits} other{# messages wait}} on this device',

  'video.chat.call.end.label': 'End call',
  'video.chat.call.start.label': 'Start call',
  'video.chat.call.starting.label': 'Starting call',
  'video.chat.device.busy.message':
    'The camera or microphone could not be started. Another app may be using it.',
  'video.chat.device.missing.message': 'No camera or microphone was found',
  'video.chat.device.refused.message':
    'The camera or microphone is blocked. Allow both for this app, then join again.',
  'video.chat.invite.add.label': 'Add Person',
  'video.chat.invite.header': 'Invite to Call',
  'video.chat.invite.message': 'Select people to invite to the call.',
  'video.chat.refused.message': 'You have no access to this chat any more',
  'video.chat.title': 'Video Chat',
}
