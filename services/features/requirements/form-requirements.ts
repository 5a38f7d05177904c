/*
 * Defines the requirements that ask for a form to be filled in, and saves the answers. Each
 * requirement points to a response record that holds answers to one version of its form;
 * `renewResponse` makes a new one whenever the form is another. `isUnanswered` marks answers that
 * nobody has saved, and decides whether the form may still be exchanged and whether answers count.
 * A PATCH takes one of two ways: with a `formResponse` it saves answers, otherwise it changes the
 * requirement.
 */
import { type AnswerEntry, isPlaceholder } from '../../../src/forms/fields/answer'
import { hydrateDates } from '../../../src/forms/fields/answer-text'
import type { FormField } from '../../../src/forms/fields/form-field'
import { isBlank } from '../../../src/forms/fields/validate-answer'
import {
  type Branch,
  type Collection,
  type Command,
  type Context,
  changeRecord,
  collectionOf,
  demand,
  demandPermission,
  denied,
  type Field,
  type Input,
  invalid,
  isBranch,
  isRecord,
  type Link,
  linkIn,
  linkTo,
  pathTo,
  readId,
  ServiceError,
  setFields,
} from '../../model'
import { isFinished } from '../shared/all-tasks'
import { addResponse, assertAnswers } from '../shared/form-answers'
import { readQuestions } from '../shared/form-versions'
import {
  assertAlike,
  copiesOf,
  followRequirement,
  releaseCopies,
  renewCopies,
} from '../shared/template-requirements'
import { buildRequirement, FOR_ASSETS, type Kind, kindOf, OF_PROJECT } from './requirement'

/**
 * The last three belong together: `renewResponse` sets them in one step, so that version and mark
 * fit the response.
 */
const FORM_FIELDS: Record<string, Field> = {
  form: { type: 'link', to: 'forms', from: 'formId', required: true },
  formVersion: { type: 'text', isFixed: true },
  formResponse: { type: 'id', to: 'form-responses', isFixed: true },
  /** Its answers are those that every form starts with: nobody has saved any. */
  isUnanswered: { type: 'boolean', isFixed: true },
}

/**
 * With `isUnanswered` set, 'in_progress' is not begun but 'submitted' is.
 */
const HANDED_IN = new Set<unknown>(['submitted', 'rejected', 'approved'])

/** Whoever hands in answers that were there from the start means them. */
export const isBegun = ({ isUnanswered, status }: Branch) =>
  isUnanswered !== true || HANDED_IN.has(status)

/**
 * Null as well when the requirement has no response yet.
 */
const responseOf = ({ store }: Context, { formResponse }: Branch) => {
  const response = store.read(`form-responses/${formResponse}`)
  return isBranch(response) ? response : null
}

const isAnswered = ({ store }: Context, requirement: Link) => {
  const record = store.read(pathTo(requirement))
  return isBranch(record) && isBegun(record)
}

/** Answers belong to their form: another one would take them away, on every asset. */
function assertUnanswered(context: Context, requirement: Link) {
  // The copies count too, since `afterUpdate` gives them new responses when the form changes.
  if ([requirement, ...copiesOf(context, requirement)].some((one) => isAnswered(context, one)))
    throw new ServiceError(
      400,
      'Somebody has answered the form of this requirement.',
      'requirements.forms.form.answered.message',
    )
}

/** Whoever asks for another form gets new answers to it. */
function renewResponse(context: Context, requirement: Link) {
  const record = context.store.read(pathTo(requirement))
  const form = linkIn(record, 'form')
  // A response to the present form is kept. That makes it harmless to call this after each update,
  // when mostly something else has changed.
  if (!isBranch(record) || !form || responseOf(context, record)?.form === form.id) return
  const formResponse = addResponse(context, form.id, requirement)
  if (!formResponse) throw invalid('This form has no questions yet.')
  // The version is taken from the response just made, so the two can't differ.
  const formVersion = context.store.read(`form-responses/${formResponse}/formVersion`)
  setFields(context, requirement, { formResponse, formVersion, isUnanswered: true })
}

export interface Shown {
  /**
   * Matched with `responses` by index alone; to filter or sort one list without the other would
   * put answers under the wrong questions.
   */
  fields: FormField[]
  /** Each at the place of its question. */
  responses: (AnswerEntry | null)[]
}

export function showResponse(context: Context, record: Branch) {
  const response = responseOf(context, record)
  if (!response) return null
  const { form, formVersion, fields: answers } = response
  // The questions are those of the version that was answered, not of the latest one. The answers
  // are parsed because `saveAnswers` stores them as one JSON text.
  const shown: Shown = {
    fields: readQuestions(context.store, String(form), formVersion) ?? [],
    responses: JSON.parse(String(answers)),
  }
  return { id: record.formResponse, formVersion, ...shown }
}

const countAnswers = ({ fields, responses }: Shown) => {
  const answers = hydrateDates(responses)
  // An answer counts if it is there, is no placeholder and is not blank by the options of its
  // question. Three questions with a filled answer, null and a placeholder give 1.
  return fields.filter(({ options }, at) => {
    const answer = answers?.[at]
    return answer && !isPlaceholder(answer) && !isBlank(answer, options)
  }).length
}

/**
 * Until the requirement is begun, none is shown as complete, even where the form's starting
 * answers are filled.
 */
function showForm(context: Context, record: Branch) {
  const response = showResponse(context, record)
  const form = linkIn(record, 'form')
  return {
    form: form && { ...form, title: context.store.read(`${pathTo(form)}/title`) },
    formResponse: response,
    metrics: response && {
      formFieldTotal: response.fields.length,
      formFieldComplete: isBegun(record) ? countAnswers(response) : 0,
    },
  }
}

const build = (name: string, kind: Kind): Collection =>
  buildRequirement(name, kind, {
    fields: FORM_FIELDS,
    words: { task: 'tasks.child.formReq.label', assetTask: 'tasks.child.customFormReq.label' },
    check: (context, record, before, id) => {
      assertAlike(record, before)
      const [former, present] = [before, record].map((one) => linkIn(one, 'form')?.id)
      // A new requirement has no former state and no answers to lose, so this concerns updates
      // alone.
      if (before && former !== present) assertUnanswered(context, linkTo(name, id))
    },
    afterCreate: (context, id, input) => {
      // The new requirement gets its response here, with the mark that nobody has answered.
      renewResponse(context, linkTo(name, id))
      followRequirement(context, linkTo(name, id), input)
    },
    afterUpdate: (context, id, before) => {
      const requirement = linkTo(name, id)
      renewResponse(context, requirement)
      renewCopies(context, requirement, before)
      // Comes after `renewCopies`, which brings the copies up to date; copies that now ask for
      // another form get a response to it, and the rest are left alone.
      for (const copy of copiesOf(context, requirement)) renewResponse(context, copy)
    },
    // Begun answers are what makes a copy worth telling apart when its template goes.
    beforeDelete: (context, id) =>
      releaseCopies(context, linkTo(name, id), (copy) => isAnswered(context, copy)),
    view: showForm,
  })

/** When a form is deleted, so is all that asks for it. */
const endWithForm = (collection: Collection): Collection => ({
  ...collection,
  belongsTo: [...(collection.belongsTo ?? []), { link: 'form', list: collection.name }],
})

export const formRequirements = [
  build('form-requirements', OF_PROJECT),
  build('asset-form-requirements', FOR_ASSETS),
].map(endWithForm)

/** Whoever may hand a form in may fill it in, until it is accepted. */
function saveAnswers(context: Context, requirement: Link, { id, responses }: Input) {
  const { prefix } = kindOf(requirement.collection)
  const record = demand(context, requirement, 'read')
  // Comes before the right is asked for, so that even those who may hand in are told that the form
  // is finished.
  if (isFinished(record)) throw denied('This form is finished.', 'failure.approved.message')
  demandPermission(context, `${prefix}requirement_submission_edit`, requirement)
  // If the form was exchanged while somebody was filling it in, the answers belong to other
  // questions and must not land in the new response.
  if (id !== record.formResponse)
    throw new ServiceError(409, 'Another form is asked for by now.', 'failure.approved.message')
  const stored = responseOf(context, record) ?? {}
  // The stored answers go along, so that the new ones can be judged against them.
  assertAnswers(context.store, stored, responses, stored.fields)
  context.store.transaction(() => {
    const response = linkTo('form-responses', readId(id))
    setFields(context, response, { fields: JSON.stringify(responses) })
    // Saving starts pending work; any other status stays, so a rejected form is still rejected
    // after a correction.
    const status = record.status === 'pending' ? 'in_progress' : record.status
    // Clearing the mark is what makes the requirement begun, in the same transaction as the
    // answers.
    setFields(context, requirement, { status, isUnanswered: null })
  })
}

const change =
  (collection: string): Command =>
  (context, input) => {
    const { formResponse, id } = input
    // When answers come along, they alone are saved: other fields in the same request are not
    // looked at.
    if (isRecord(formResponse))
      return saveAnswers(context, linkTo(collection, readId(id)), formResponse)
    changeRecord(context, collectionOf(context, collection), readId(id), input)
  }

/** Answers come as part of their requirement, and have a right of their own. */
export const formRoutes: Record<string, Command> = Object.fromEntries(
  formRequirements.map(({ name }) => [`PATCH /${name}/:id`, change(name)]),
)
