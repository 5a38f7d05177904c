export const AUDIO_NOTIFICATIONS = ['login', 'logout', 'message', 'negative', 'positive'] as const

export type AudioNotification = (typeof AUDIO_NOTIFICATIONS)[number]

const files = import.meta.glob<string>('./sounds/*', {
  eager: true,
  query: '?no-inline',
  import: 'default',
})

/** The two files of each sound; a browser plays one or the other. */
export const AudioNotificationSounds = Object.fromEntries(
  AUDIO_NOTIFICATIONS.map((type) => [
    type,
    { mp3: files[`./sounds/${type}.mp3`], ogg: files[`./sounds/${type}.ogg`] },
  ]),
) as Record<AudioNotification, { mp3: string; ogg: string }>
