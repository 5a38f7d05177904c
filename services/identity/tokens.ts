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
  /** All tokens of a user end with their era; those of the first one name none. */
  constructor(
    private readonly key: Buffer,
    private readonly eraOf = (_uid: string) => 0,
  ) {}

  issue(use: TokenUse, uid: string, lifetime: number, more: object = {}) {
    const iat = Math.floor(Date.now() / 1000)
    const era = this.eraOf(uid) || undefined
    const claims: Claims = { ...more, use, sub: uid, era, iat, exp: iat + lifetime }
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
    const { sub, era = 0, exp } = claims
    const isValid = claims.use === use && exp * 1000 > Date.now() && era === this.eraOf(sub)
    return isValid ? claims : null
  }

  private sign(content: string) {
    return createHmac('sha256', this.key).update(content).digest()
  }
}
