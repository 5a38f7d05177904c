/*
 * Shows a short conversation above the message input in three states. The senders are kept as
 * bundles of properties and spread into each item, so a person looks the same in text and picture
 * messages. The views get all they show as properties, and nothing is sent or loaded.
 */
import { ChatImageItemView } from '~/comments/components/chat-image-item'
import { ChatMessageInputView } from '~/comments/components/chat-message-input-view'
import { ChatTextItemView } from '~/comments/components/chat-text-item'
import picture from '../sample-picture.svg'
import type { Section } from '../section'

const MINUTE = 60_000
/**
 * Counts back from the moment of drawing, so the messages keep their age whenever the page is
 * opened: `before(120)` is 7,200,000 ms ago, two hours.
 */
const before = (minutes: number) => Date.now() - minutes * MINUTE

const maya = { sender: 'Maya Lindqvist', senderInitial: 'M', avatarColor: '#f5e559' }
const tomasz = {
  sender: 'Tomasz Wiśniewski',
  senderInitial: 'T',
  avatarColor: '#3f51b5',
  avatarFontColor: '#ffffff',
}
const ines = { sender: 'Ines Okafor', senderInitial: 'I', avatarColor: '#ffc107' }
/**
 * The token is the very text with which the first message opens; change one together with the
 * other.
 */
const callouts = [{ token: '@Ines Okafor', id: 'p1', collection: 'users', idx: 0 }]

export const section: Section = {
  name: 'Chat',
  group: 'Components',
  render: () => (
    <div className="Showcase__screen ChatSpecimen">
      <div className="padding ChatSpecimen__messages">
        <ChatTextItemView
          {...maya}
          date={before(120)}
          message={'@Ines Okafor the new drawing:\nhttps://files.orlin.example.com/n-204'}
          callouts={callouts}
        />
        <ChatTextItemView
          {...tomasz}
          date={before(38)}
          message="Hole 7 hits a bar. I move it by 50 mm to the river side."
        />
        <ChatImageItemView {...tomasz} date={before(37)} url={picture} />
        <ChatTextItemView
          {...ines}
          isAuthor
          date={before(12)}
          message="Good. Mark it on the plan, please, and pull that bolt too."
        />
      </div>
      <ChatMessageInputView characterCount={0} />
      <ChatMessageInputView characterCount={1540} />
      <ChatMessageInputView characterCount={0} disabled />
    </div>
  ),
}
