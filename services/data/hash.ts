import { createHash } from 'node:crypto'
import { compareKeys } from './order'
import { isBranch, type Value } from './value'

const sha1 = (text: string) => createHash('sha1').update(text).digest('base64')

function bytesOf(number: number) {
  const buffer = Buffer.alloc(8)
  buffer.writeDoubleBE(number)
  return buffer.toString('hex')
}

/** The fingerprint by which a client's transaction says which state it was worked out from. */
export function hash(value: Value | null): string {
  if (value === null) return ''
  if (!isBranch(value))
    return sha1(`${typeof value}:${typeof value === 'number' ? bytesOf(value) : value}`)
  const keys = Object.keys(value).sort(compareKeys)
  return sha1(keys.map((key) => `:${key}:${hash(value[key] ?? null)}`).join(''))
}
