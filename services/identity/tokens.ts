import { createHmac, timingSafeEqual } from 'node:crypto'

/** What a token is good for; one kind never passes for another. */
export type TokenUse =
  'api' | 'database-sign-in' | 'database' | 'database-renewal' | 'storage' | 'zip' | 'video-call'

export interface Claims {
  use: TokenUse
  sub: string
  /** Seconds, as everywhere in such tokens. */
  iat: number
  exp: number
  [name: string]: unknown
}

const encode = (data: object) => Buffer.from(JSON.stringify(data)).toString('base64url')
const HEADER = encode({ alg: 'HS256', typ: 'JWT' })

/** Signed tokens that say who someone is, for a while. */
export class Tokens {
  constructor(private readonly key: Buffer) {}

  issue(use: TokenUse, uid: string, lifetime: number, more: object = {}) {
    const iat = Math.floor(Date.now() / 1000)
    const claims: Claims = { ...more, use, sub: uid, iat, exp: iat + lifetime }
    const content = `${HEADER}.${encode(claims)}`
    return `${content}.${this.sign(content).toString('base64url')}`
  }

  /** The claims of a token that we signed for this use and that hasn't ended. */
  read(use: TokenUse, token: unknown): Claims | null {
    if (typeof token !== 'string') return null
    const end = token.lastIndexOf('.')
    const signature = Buffer.from(token.slice(end + 1), 'base64url')
    const expected = this.sign(token.slice(0, end))
    if (signature.length !== expected.length || !timingSafeEqual(signature, expected)) return null
    const claims = JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString())
    return claims.use === use && claims.exp * 1000 > Date.now() ? claims : null
  }

  private sign(content: string) {
    return createHmac('sha256', this.key).update(content).digest()
  }
}
