import { createReadStream } from 'node:fs'
import { crc32 } from 'node:zlib'

interface ZipEntry {
  /** With its folders, as the zip shows it. */
  name: string
  /** Of the file on disk. */
  path: string
  date: Date
}

const VERSION = 20
/** Names are UTF-8; sizes and sum follow the content. */
const FLAGS = 0x0808
/** What a zip without extensions can hold, in bytes. */
export const LARGEST_ZIP = 0xffff_ffff

const toDosTime = (date: Date) =>
  (date.getHours() << 11) | (date.getMinutes() << 5) | (date.getSeconds() >> 1)
const toDosDate = (date: Date) =>
  (Math.max(0, date.getFullYear() - 1980) << 9) | ((date.getMonth() + 1) << 5) | date.getDate()

/** Fields of two or four bytes, one after another. */
function pack(fields: [size: 2 | 4, value: number][]) {
  const data = Buffer.alloc(fields.reduce((sum, [size]) => sum + size, 0))
  let at = 0
  for (const [size, value] of fields) at = data.writeUIntLE(value, at, size)
  return data
}

interface Written {
  name: Buffer
  date: Date
  sum: number
  size: number
  start: number
}

const common = ({ date, sum, size, name }: Omit<Written, 'start'>): [2 | 4, number][] => [
  [2, VERSION],
  [2, FLAGS],
  [2, 0],
  [2, toDosTime(date)],
  [2, toDosDate(date)],
  [4, sum],
  [4, size],
  [4, size],
  [2, name.length],
  [2, 0],
]

const toDirectoryEntry = (entry: Written) =>
  Buffer.concat([
    pack([
      [4, 0x02014b50],
      [2, VERSION],
      ...common(entry),
      [2, 0],
      [2, 0],
      [2, 0],
      [4, 0],
      [4, entry.start],
    ]),
    entry.name,
  ])

/** The bytes of a zip; photos and films are stored as they are, for they can't be made smaller. */
export async function* writeZip(entries: ZipEntry[], onFile: (done: number) => void = () => {}) {
  const written: Written[] = []
  let at = 0
  for (const { name: text, path, date } of entries) {
    const name = Buffer.from(text)
    const head = Buffer.concat([
      pack([[4, 0x04034b50], ...common({ name, date, sum: 0, size: 0 })]),
      name,
    ])
    yield head
    let [sum, size] = [0, 0]
    for await (const piece of createReadStream(path)) {
      sum = crc32(piece, sum)
      size += piece.length
      yield piece
    }
    const tail = pack([
      [4, 0x08074b50],
      [4, sum],
      [4, size],
      [4, size],
    ])
    yield tail
    written.push({ name, date, sum, size, start: at })
    at += head.length + size + tail.length
    onFile(written.length)
  }
  const directory = Buffer.concat(written.map(toDirectoryEntry))
  yield directory
  const count = written.length
  yield pack([
    [4, 0x06054b50],
    [2, 0],
    [2, 0],
    [2, count],
    [2, count],
    [4, directory.length],
    [4, at],
    [2, 0],
  ])
}
