import { closeSync, openSync, readSync } from 'node:fs'
import { StringDecoder } from 'node:string_decoder'

const PIECE = 1024 * 1024
const NEW_LINE = 0x0a

export interface Line {
  text: string
  /** Where the next one begins, in bytes; null for a last line whose end is missing. */
  end: number | null
}

/** The lines of a file one by one: all of them together may be longer than any text can be. */
export function* readLines(path: string): Generator<Line> {
  const file = openSync(path, 'r')
  try {
    const piece = Buffer.allocUnsafe(PIECE)
    const decoder = new StringDecoder('utf8')
    let text = ''
    let place = 0
    for (let size = readSync(file, piece); size > 0; size = readSync(file, piece)) {
      const read = piece.subarray(0, size)
      let start = 0
      for (let at = read.indexOf(NEW_LINE); at >= 0; at = read.indexOf(NEW_LINE, start)) {
        yield { text: text + decoder.end(read.subarray(start, at)), end: place + at + 1 }
        text = ''
        start = at + 1
      }
      text += decoder.write(read.subarray(start))
      place += size
    }
    text += decoder.end()
    if (text !== '') yield { text, end: null }
  } finally {
    closeSync(file)
  }
}
