import { type Answer, type AnswerEntry, heldValue } from './answer'

/** Lists of answers may have holes, where a question was never answered. */
type Answers = (AnswerEntry | null)[]

const isDateAnswer = (entry: AnswerEntry | null): entry is Answer =>
  entry !== null && 'type' in entry && entry.type === 'date'

const withValue = (entry: Answer, value: unknown): Answer => ({
  ...structuredClone(entry),
  result: { ...structuredClone(entry.result as object), value },
})

/** Any value as JSON text; null stays null. */
export const serialize = (value: unknown) => (value === null ? null : JSON.stringify(value))

/** Turns the milliseconds of dates into dates: in a copy, or in the list itself when that is one. */
export function hydrateDates<List extends Answers>(
  list: List | null | undefined,
  isCloned = false,
) {
  if (!list) return null
  const answers = isCloned ? list : structuredClone(list)
  for (const entry of answers) {
    const value = heldValue(entry)
    if (isDateAnswer(entry) && typeof value === 'number')
      Object.assign(entry.result as object, { value: new Date(value) })
  }
  return answers
}

/** The stored text of a list of answers as data, with dates. */
export const hydrate = (text: string | null) =>
  text === null ? null : hydrateDates(JSON.parse(text) as AnswerEntry[], true)

export const hydrateResponseFields = hydrate

/** The list as requests carry it, with milliseconds for dates. */
export const serializeDates = <List extends Answers>(list: List | null | undefined) =>
  list
    ? (list.map((entry) => {
        const value = heldValue(entry)
        return isDateAnswer(entry) && value instanceof Date
          ? withValue(entry, value.getTime())
          : entry
      }) as List)
    : null

export const serializeResponseFields = (list: Answers | null) => serialize(serializeDates(list))
