import angular from 'angular'
import { settleConflicts } from '~/core-components/entry/conflicts'
import {
  byMember,
  DELETED,
  type Edit,
  inOrder,
  mergeEdit,
  mergeOrder,
  type Shape,
  whole,
} from '~/domain/merge-edit'
import { settleEdit } from '~/domain/settle-edit'
import type { FormField } from '~/forms/fields/form-field'
import { labelOf } from './field-labels'
import { isSameQuestion } from './same-questions'

type Fields = readonly FormField[]
type Question = FormField | undefined
type Questions = Record<string, Question>

/** The server stamps what it stores. */
const ofServer = <Value>({ theirs }: Edit<Value>) => ({
  merged: theirs,
  isChanged: false,
  base: theirs,
})

const MEMBERS = byMember<Question>({ version: ofServer, options: byMember() })

/** Its answers may outlive it. */
const isDeleted = (question: Question) => !question || question.legacy === true

/** What one side has changed of a question, the other may have deleted. */
const asked: Shape<Question> = (edit) =>
  (isDeleted(edit.mine) === isDeleted(edit.theirs) ? MEMBERS : whole(isSameQuestion))(edit)

const listIds = (fields: Fields) => fields.map(({ id }) => id)

/**
 * Who has lost sight of new questions enters them again, and a colleague may have added the same: word for word
 * they are one question.
 */
function joinTwins(edit: Edit<Fields>): Edit<Fields> {
  const { base, mine, theirs } = edit
  const addedBeside = (fields: Fields) => {
    const known = [...listIds(base), ...listIds(fields)]
    return ({ id }: FormField) => !known.includes(id)
  }
  const isNew = addedBeside(theirs)
  const others = theirs.filter(addedBeside(mine))
  const join = (question: FormField) => {
    const { id } = question
    const twin = isNew(question) && others.find((it) => isSameQuestion({ ...it, id }, question))
    if (!twin) return question
    others.splice(others.indexOf(twin), 1)
    return twin
  }
  return { ...edit, mine: mine.map(join) }
}

const byQuestion = (fields: Fields): Questions =>
  Object.fromEntries(fields.map((field) => [field.id, field]))

/** Questions that mine lacks were deleted here. */
const toQuestions = ({ base, mine, theirs, sent }: Edit<Fields>): Edit<Questions> => {
  const deleted = Object.fromEntries(listIds(base).map((id) => [id, undefined]))
  const complete = (fields: Fields): Questions => ({ ...deleted, ...byQuestion(fields) })
  return {
    base: byQuestion(base),
    mine: complete(mine),
    theirs: byQuestion(theirs),
    sent: sent?.map(complete),
  }
}

const toIds = ({ base, mine, theirs, sent }: Edit<Fields>) => ({
  base: listIds(base),
  mine: listIds(mine),
  theirs: listIds(theirs),
  sent: sent?.map(listIds),
})

const toList = (edit: Edit<Fields>, changes: Questions) => {
  const questions = { ...byQuestion(edit.theirs), ...changes }
  const own = byQuestion(edit.mine)
  return mergeOrder(toIds(edit)).flatMap((id) => {
    const question = questions[id]
    // Its card goes on with it.
    return (isSameQuestion(own[id], question) ? own[id] : question) ?? []
  })
}

/** Takes in what others have made of the questions that were not changed here. */
export function followQuestions(followed: Edit<Fields>) {
  const edit = joinTwins(followed)
  const { changes, base } = mergeEdit(toQuestions(edit), {}, whole(isSameQuestion))
  // Whoever has moved questions does not know the order of the others.
  const former = inOrder(toIds(edit)).isChanged ? edit.theirs : edit.base
  return {
    fields: toList(edit, changes),
    base: toList({ base: former, mine: edit.base, theirs: edit.theirs }, base),
  }
}

const toTexts = ({ type, title, description, options }: FormField): Record<string, unknown> => {
  const { next, items = [], ...settings } = options
  const choices = items.map(({ label }) => label)
  return { title: `${labelOf(type)}: ${title}`, description, choices, ...settings }
}

/** Its title, and what else the other one has differently. */
function describe(question: Question, other: Question) {
  if (!question || isDeleted(question)) return DELETED
  const { title, ...texts } = toTexts(question)
  const others = other ? toTexts(other) : texts
  const names = Object.keys(texts).filter((name) => !angular.equals(texts[name], others[name]))
  return [title, ...names.map((name) => texts[name])]
}

const listTitles = (fields: Fields) => fields.flatMap(({ title, legacy }) => (legacy ? [] : title))

/** The edit with the order that is to be saved. */
async function settleOrder(edit: Edit<Fields>): Promise<Edit<Fields>> {
  const { base, mine, theirs, sent } = toIds(edit)
  const { order } = await settleEdit<{ order: readonly string[] }>(
    {
      base: { order: base },
      mine: { order: mine },
      theirs: { order: theirs },
      sent: sent?.map((order) => ({ order })),
    },
    {
      shapes: { order: inOrder },
      ask: settleConflicts,
      describe: () => ({
        label: 'forms.fields.order.label',
        mine: listTitles(edit.mine),
        theirs: listTitles(edit.theirs),
      }),
    },
  )
  return order ? edit : { ...edit, base: edit.mine }
}

/** The questions as they are to be saved. Where others have changed the same, the member decides. */
export async function settleQuestions(settled: Edit<Fields>) {
  const edit = joinTwins(settled)
  const questions = toQuestions(edit)
  const changes = await settleEdit(questions, {
    otherShape: asked,
    ask: settleConflicts,
    describe: (id, { mine, theirs }) => ({
      label: { text: questions.base[id]?.title ?? '' },
      mine: describe(mine, theirs),
      theirs: describe(theirs, mine),
    }),
  })
  return toList(await settleOrder(edit), changes)
}
