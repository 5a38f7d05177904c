const LONGEST_MESSAGE = 32 * 1024 * 1024
const MOST_PIECES = 4096

/** Puts the pieces of long messages together. A number alone says how many pieces follow. */
export class FrameReader {
  private missing = 0
  private pieces: string[] = []
  private length = 0

  constructor(private readonly onMessage: (message: unknown) => void) {}

  /** Throws for what is no message. */
  read(frame: string) {
    if (this.missing === 0) {
      if (frame === '0') return
      const announced = /^\d{1,6}$/.test(frame) ? Number(frame) : 0
      if (announced > MOST_PIECES) throw new Error('The message is too long.')
      if (announced > 0) {
        this.missing = announced
        return
      }
      this.missing = 1
    }
    this.pieces.push(frame)
    this.length += frame.length
    if (this.length > LONGEST_MESSAGE) throw new Error('The message is too long.')
    if (--this.missing > 0) return
    const text = this.pieces.join('')
    this.pieces = []
    this.length = 0
    this.onMessage(JSON.parse(text))
  }
}
