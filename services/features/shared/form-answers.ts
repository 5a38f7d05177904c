import { isDeepStrictEqual } from 'node:util'
import { heldValue } from '../../../src/forms/fields/answer'
import { createFromFormField } from '../../../src/forms/fields/new-answer'
import type { Store } from '../../data/store'
import { isSame, type Value } from '../../data/value'
import {
  addRecord,
  type Branch,
  type Context,
  type Input,
  invalid,
  isRecord,
  isTime,
  type Link,
  orgOf,
  pathTo,
  ServiceError,
} from '../../model'
import { currentVersionOf, readQuestions } from './form-versions'

const isAnswer = (entry: unknown) =>
  entry === null ||
  (isRecord(entry) && (entry.type !== 'date' || isTime(heldValue(entry as never) ?? 0)))

const listAnswers = (fields: unknown): unknown[] =>
  typeof fields === 'string' ? JSON.parse(fields) : []

/**
 * Some clients leave out which question an answer belongs to: its place tells. It has the type of that
 * question, unless it was there before and nobody has changed it.
 */
function complete(
  store: Store,
  { form, formVersion }: Branch,
  answers: unknown[],
  former: unknown[],
) {
  const questions = readQuestions(store, String(form), formVersion) ?? []
  const known = new Map(former.map((answer) => [Object(answer).id, answer]))
  return answers.map((answer, at) => {
    const question = questions[at]
    if (!question || !isRecord(answer) || 'legacy' in answer) return answer
    const whole = { id: question.id, type: question.type, ...answer }
    const isKnown = isDeepStrictEqual(whole, known.get(whole.id))
    return isKnown ? whole : { ...whole, type: question.type }
  })
}

export const completeAnswers = (store: Store, response: Branch, before: Branch | null) =>
  JSON.stringify(
    complete(store, response, listAnswers(response.fields), listAnswers(before?.fields)),
  )

/** Refuses what is no list of answers for a response. What stood there before may stay. */
export function assertAnswers(store: Store, response: Branch, answers: unknown, former: unknown) {
  if (!Array.isArray(answers)) throw invalid('Answers are a list.')
  const before = listAnswers(former)
  const wrong = complete(store, response, answers, before).findIndex(
    (entry, at) => !isAnswer(entry) && !isSame(entry as Value, (before[at] ?? null) as Value),
  )
  if (wrong >= 0)
    throw invalid(`No question has the answer ${JSON.stringify(answers[wrong]).slice(0, 100)}.`)
}

interface Given {
  id: string
}

/**
 * The answers to store when others have answered since the caller saw them: what the caller left alone
 * stays theirs. A client that has not heard of another version of the form yet asks again when it has.
 */
export function keepOthers(stored: Branch, { formVersion, fields, known }: Input) {
  if (!Array.isArray(fields) || !Array.isArray(known)) return fields
  const theirs: (Given | null)[] = JSON.parse(String(stored.fields))
  if (isDeepStrictEqual(theirs, known)) return fields
  if (formVersion !== stored.formVersion)
    throw new ServiceError(409, 'Others have answered since.', 'failure.approved.message')
  const seen = new Map(known.map((one) => [one?.id, one]))
  return fields.map((mine: Given | null, at) => {
    const isMine = !isDeepStrictEqual(mine, mine && (seen.get(mine.id) ?? null))
    return isMine ? mine : (theirs[at] ?? null)
  })
}

/** Gives a record a response to the current version of a form, still empty, and the response's id. */
export function addResponse(context: Context, form: string, target: Link, id?: string) {
  const { store } = context
  const formVersion = currentVersionOf(store, form)
  const questions = formVersion && readQuestions(store, form, formVersion)
  if (!questions) return null
  const answers = questions.map((field) => createFromFormField(field, true, true))
  const org = orgOf(store.read(pathTo({ id: form, collection: 'forms' })))
  const response = { form, formVersion, target, fields: JSON.stringify(answers), org }
  return addRecord(context, 'form-responses', response, { id })
}
