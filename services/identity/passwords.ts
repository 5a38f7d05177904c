/*
 * Derives a scrypt hash with a fresh random salt and keeps both as `salt.hash`; checking splits
 * that text and derives again with the same salt.
 */
import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const derive = promisify(scrypt) as (
  password: string,
  salt: Buffer,
  size: number,
) => Promise<Buffer>
const SIZE = 32

export async function hashPassword(password: string) {
  const salt = randomBytes(16)
  const hash = await derive(password, salt, SIZE)
  return `${salt.toString('base64url')}.${hash.toString('base64url')}`
}

export async function isPassword(password: string, stored: string) {
  const [salt = '', hash = ''] = stored.split('.')
  const expected = Buffer.from(hash, 'base64url')
  const actual = await derive(password, Buffer.from(salt, 'base64url'), SIZE)
  // timingSafeEqual throws when the lengths differ, so they are compared first.
  return actual.length === expected.length && timingSafeEqual(actual, expected)
}
