/*
 * Lists a button for each notification sound, which plays its mp3 when clicked.
 */
import { AUDIO_NOTIFICATIONS, AudioNotificationSounds } from '~/app/notifications/audio/sounds'
import type { Section } from '../section'

export const section: Section = {
  name: 'Sounds',
  group: 'Foundations',
  // Each click builds a new Audio, so quick clicks overlap instead of restarting one sound.
  render: () => (
    <div className="Showcase__row">
      {AUDIO_NOTIFICATIONS.map((type) => (
        <button
          key={type}
          type="button"
          className="button"
          onClick={() => new Audio(AudioNotificationSounds[type].mp3).play()}
        >
          {type}
        </button>
      ))}
    </div>
  ),
}
