/*
 * Picks brotli or gzip from what a request accepts and compresses the text asynchronously, brotli
 * at quality 5.
 */
import type { IncomingMessage } from 'node:http'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const encoders = {
  br: (data: string | Buffer) =>
    promisify(brotliCompress)(data, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (data: string | Buffer) => promisify(gzip)(data),
}

export type Encoding = keyof typeof encoders

/** How the caller would have a text compressed, if at all. */
export function chooseEncoding({ headers }: IncomingMessage): Encoding | undefined {
  // A missing header becomes the text "undefined", which contains neither name.
  const accepted = String(headers['accept-encoding'])
  // This order decides, not the caller's: "gzip, deflate, br" gives br.
  return (['br', 'gzip'] as const).find((kind) => accepted.includes(kind))
}

export const encode = (data: string | Buffer, encoding: Encoding) => encoders[encoding](data)
