/**
 * Reads the width and height of a picture from the bytes of its file without decoding it. The
 * first 12 bytes choose a format, whose reader takes the size from fixed offsets or walks the
 * parts of the file. JPEG sizes are swapped if the Exif data say that the picture is shown turned
 * by a quarter.
 */
export interface Size {
  width: number
  height: number
}

/**
 * Exif orientations 5 to 8 swap width and height; 1 to 4 keep them.
 */
const SWAPPING_FROM = 5
/**
 * The three markers left out lie in the same range but start no frame, so no size follows them.
 */
const isStartOfFrame = (marker: number) =>
  marker >= 0xc0 && marker <= 0xcf && marker !== 0xc4 && marker !== 0xc8 && marker !== 0xcc

/** Whether a camera held sideways wrote its picture lying down. */
function isTurned(exif: Buffer) {
  if (exif.toString('latin1', 0, 4) !== 'Exif') return false
  // Offsets within Exif data count from here, after "Exif" and two more bytes.
  const tiff = exif.subarray(6)
  const isLittle = tiff.toString('latin1', 0, 2) === 'II'
  const short = (at: number) => (isLittle ? tiff.readUInt16LE(at) : tiff.readUInt16BE(at))
  const start = isLittle ? tiff.readUInt32LE(4) : tiff.readUInt32BE(4)
  // A count of two bytes comes before entries of 12 bytes each: with start 8 they lie at 10, 22,
  // 34 and so on.
  const entries = Array.from({ length: short(start) }, (_, index) => start + 2 + index * 12)
  const orientation = entries.find((at) => short(at) === 0x0112)
  return orientation !== undefined && short(orientation + 8) >= SWAPPING_FROM
}

function sizeOfJpeg(data: Buffer): Size | null {
  let isSideways = false
  // A segment's length includes its own two bytes but not the marker's: from 2, a length of 16
  // leads to 20.
  for (let at = 2; at + 9 < data.length && data[at] === 0xff; at += 2 + data.readUInt16BE(at + 2)) {
    const marker = data[at + 1] ?? 0
    if (marker === 0xe1)
      isSideways ||= isTurned(data.subarray(at + 4, at + 2 + data.readUInt16BE(at + 2)))
    if (!isStartOfFrame(marker)) continue
    const [height, width] = [data.readUInt16BE(at + 5), data.readUInt16BE(at + 7)]
    return isSideways ? { width: height, height: width } : { width, height }
  }
  return null
}

function sizeOfWebp(data: Buffer): Size | null {
  switch (data.toString('latin1', 12, 16)) {
    case 'VP8 ':
      // The upper two bits hold a scale and not the size, so they are masked off.
      return { width: data.readUInt16LE(26) & 0x3fff, height: data.readUInt16LE(28) & 0x3fff }
    case 'VP8L': {
      const bits = data.readUInt32LE(21)
      // Both sides are stored less one, in 14 bits each: 99 stands for 100.
      return { width: (bits & 0x3fff) + 1, height: ((bits >>> 14) & 0x3fff) + 1 }
    }
    case 'VP8X':
      return { width: data.readUIntLE(24, 3) + 1, height: data.readUIntLE(27, 3) + 1 }
    default:
      return null
  }
}

/** Its parts have sizes, too, such as tiles: the whole picture is the largest. */
function sizeOfAvif(data: Buffer): Size | null {
  let largest: Size | null = null
  for (let at = data.indexOf('ispe'); at >= 0; at = data.indexOf('ispe', at + 4)) {
    // Four bytes of version and flags lie between the name and the width.
    const size = { width: data.readUInt32BE(at + 8), height: data.readUInt32BE(at + 12) }
    if (!largest || size.width * size.height > largest.width * largest.height) largest = size
  }
  return largest
}

const FORMATS: { start: RegExp; sizeOf: (data: Buffer) => Size | null }[] = [
  { start: /^\xff\xd8\xff/, sizeOf: sizeOfJpeg },
  {
    start: /^\x89PNG/,
    sizeOf: (data) => ({ width: data.readUInt32BE(16), height: data.readUInt32BE(20) }),
  },
  {
    start: /^GIF8/,
    sizeOf: (data) => ({ width: data.readUInt16LE(6), height: data.readUInt16LE(8) }),
  },
  { start: /^RIFF.{4}WEBP/s, sizeOf: sizeOfWebp },
  { start: /^.{4}ftypavi[fs]/s, sizeOf: sizeOfAvif },
]

/** The size of a picture as it is seen, from how its file begins; null for what is no picture. */
export function imageSize(data: Buffer): Size | null {
  // In latin1 one byte is one character, so the patterns can match bytes such as 0xff.
  const begin = data.toString('latin1', 0, 12)
  try {
    const size = FORMATS.find(({ start }) => start.test(begin))?.sizeOf(data)
    return size && size.width > 0 && size.height > 0 ? size : null
  } catch {
    // It ends within its own head.
    return null
  }
}
