/**
 * Makes the app's sounds from the notes below, after they have changed:
 * `npx tsx build-tools/make-sounds.ts`
 */
import { writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { createMp3Encoder, createOggEncoder } from 'wasm-media-encoders'

const SAMPLE_RATE = 44_100
/** How long a note rings, in seconds. */
const RINGING = 0.45

/** Half-tones above middle C, one after the other, and the time between them in seconds. */
const SOUNDS = {
  login: { notes: [7, 12], pace: 0.11 },
  logout: { notes: [12, 7], pace: 0.11 },
  message: { notes: [16, 21], pace: 0.08 },
  negative: { notes: [3, -3], pace: 0.16 },
  positive: { notes: [7, 11, 14], pace: 0.09 },
}

/** A soft bell: it begins without a click and its overtones die first. */
function ring(frequency: number, time: number) {
  const attack = Math.min(1, time / 0.006)
  const tone = (multiple: number, fading: number) =>
    Math.sin(2 * Math.PI * frequency * multiple * time) * Math.exp(-fading * time)
  return attack * (tone(1, 9) + 0.35 * tone(2, 14) + 0.12 * tone(4, 24))
}

function play({ notes, pace }: (typeof SOUNDS)[keyof typeof SOUNDS]) {
  const length = (notes.length - 1) * pace + RINGING
  return Float32Array.from({ length: Math.ceil(length * SAMPLE_RATE) }, (_, index) => {
    const time = index / SAMPLE_RATE
    const fadeOut = Math.min(1, (length - time) / 0.03)
    const sum = notes.reduce((total, note, order) => {
      const since = time - order * pace
      return since < 0 ? total : total + ring(261.63 * 2 ** (note / 12), since)
    }, 0)
    return 0.32 * fadeOut * sum
  })
}

const encoders = {
  mp3: { encoder: await createMp3Encoder(), quality: { vbrQuality: 5 } },
  ogg: { encoder: await createOggEncoder(), quality: { vbrQuality: 2 } },
}

for (const [name, sound] of Object.entries(SOUNDS))
  for (const [format, { encoder, quality }] of Object.entries(encoders)) {
    encoder.configure({ sampleRate: SAMPLE_RATE, channels: 1, ...quality } as never)
    // Each call hands out the same memory again.
    const parts = [Buffer.from(encoder.encode([play(sound)])), Buffer.from(encoder.finalize())]
    const file = new URL(`../src/app/notifications/audio/sounds/${name}.${format}`, import.meta.url)
    writeFileSync(fileURLToPath(file), Buffer.concat(parts))
  }
