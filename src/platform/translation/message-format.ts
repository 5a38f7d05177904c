import { IntlMessageFormat } from 'intl-messageformat'

/** Values by name, or by position in a list. */
export type MessageParams = object

const compiled = new Map<string, Pick<IntlMessageFormat, 'format'>>()

function compile(text: string, language: string) {
  const key = `${language}:${text}`
  const known = compiled.get(key)
  if (known) return known
  // A text that cannot be read fails once and is then shown as it stands.
  compiled.set(key, { format: () => text })
  const format = new IntlMessageFormat(text, language, undefined, { ignoreTag: true })
  compiled.set(key, format)
  return format
}

/** Numbers stay numbers, since they choose the plural form; a missing value becomes empty text. */
const asValues = (params: MessageParams) =>
  new Proxy<Record<string, string | number>>(
    {},
    {
      has: () => true,
      get(_, name) {
        const value: unknown = Reflect.get(params, name)
        return typeof value === 'number' ? value : String(value ?? '')
      },
    },
  )

/** Fills a text in ICU message format with its parameters; markup in the text stays as it is. */
export function formatMessage(text: string, params: MessageParams = {}, language = 'en'): string {
  // A lone apostrophe means itself; only before a brace does it quote.
  if (!/[{}]|''/.test(text)) return text
  return String(compile(text, language).format(asValues(params)))
}
