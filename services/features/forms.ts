/*
 * Declares forms and the responses to them. Questions are stored apart from the form, as versions
 * under `form-versions`, and `currentVersion` names the newest; creating or updating a form passes
 * its questions to `storeQuestions`. A response names its form and version, is checked against
 * them before it is stored, and has its answers completed afterwards. Deleting a form also clears
 * its versions and tags, and is allowed only to those who see all requirements that ask for it.
 */
import {
  type Asker,
  type Branch,
  changeRecord,
  collectionOf,
  demand,
  type Feature,
  invalid,
  linkIn,
  linkTo,
  may,
  members,
  nobody,
  readId,
  readLinked,
  seesAll,
} from '../model'
import { addForms } from './samples/forms'
import { ORGANIZATION } from './shared/fields'
import { assertAnswers, completeAnswers, keepOthers } from './shared/form-answers'
import { readQuestions, requirementsOf, storeQuestions } from './shared/form-versions'
import { freeTags } from './shared/tag-links'

/** Assets are described by the answers to their tags; other records write their answers themselves. */
const mayAnswer = (context: Asker, response: Branch) => {
  const target = linkIn(response, 'target')
  if (!target) return members(context, response)
  // Any target other than an asset gives false here, even to somebody who may edit that record.
  return target.collection === 'assets' && may(context, 'asset_data-tags_edit', target)
}

export const forms: Feature = {
  collections: [
    {
      name: 'forms',
      fields: {
        title: { type: 'text', required: true },
        description: { type: 'prose' },
        currentVersion: { type: 'text', isFixed: true },
        organization: ORGANIZATION,
      },
      partOf: 'organization',
      rights: {
        create: 'organization_forms_create',
        update: 'organization_forms_create',
        // All that asks for it goes with it, and so do the answers.
        delete: (context, _form, id) =>
          seesAll(context, requirementsOf(context.store, id)) && 'organization_forms_create',
      },
      belongsTo: [{ link: 'organization', list: 'forms', value: ({ title }) => ({ title }) }],
      nameOf: (_store, { title }) => title,
      afterCreate: storeQuestions,
      // The earlier state is left out: `storeQuestions` takes the input as its third argument.
      afterUpdate: (context, id, _before, input) => storeQuestions(context, id, input),
      afterChange: (store, id, before, after) => {
        // Only a deletion has a state before and none after; creations and updates stop here.
        if (!before || after) return
        store.write([[`form-versions/${id}`, null]])
        freeTags(store, id, before)
      },
    },
    {
      name: 'form-responses',
      idName: 'responseId',
      fields: {
        form: { type: 'id', to: 'forms', required: true, isLasting: true },
        formVersion: { type: 'text', required: true },
        target: { type: 'link', isLasting: true },
        fields: { type: 'json', required: true },
        org: {
          type: 'id',
          to: 'organizations',
          from: 'orgId',
          required: true,
          isLasting: true,
        },
      },
      partOf: 'org',
      rights: {
        // A response is as visible as its target; without one, it is up to the organization's
        // members.
        read: (context, response) => {
          const target = linkIn(response, 'target')
          return target ? readLinked(context, target) !== null : members(context, response)
        },
        create: mayAnswer,
        update: mayAnswer,
        delete: nobody,
      },
      check({ store }, response, before) {
        const { form, formVersion, fields } = response
        // On creation there is no earlier response, so the last argument is undefined. With it, an
        // update can tell old answers from changed ones.
        assertAnswers(store, response, JSON.parse(String(fields)), before?.fields)
        if (!readQuestions(store, String(form), formVersion))
          throw invalid('The form has no such version.')
      },
      belongsTo: [{ link: 'target', list: 'form-responses' }],
      afterChange: (store, id, before, after) => {
        const fields = after && completeAnswers(store, after, before)
        // Nothing is written after a deletion, nor when the completed answers equal what is
        // already stored.
        if (fields && fields !== after.fields)
          store.write([[`form-responses/${id}/fields`, fields]])
      },
    },
  ],
  commands: {
    'form-responses/update': (context, input) => {
      const id = readId(input.id)
      // The right is demanded before anything is merged, and the stored response that comes back
      // supplies what `keepOthers` needs.
      const stored = demand(context, linkTo('form-responses', id), 'update')
      const fields = keepOthers(stored, input)
      // `fields` comes after the spread, so that the merged answers replace those of the input.
      changeRecord(context, collectionOf(context, 'form-responses'), id, { ...input, fields })
    },
  },
  lists: [{ path: 'organizations/:parent/forms', searched: ['title'], sortedBy: 'title' }],
  nodes: [
    {
      path: 'form-versions/:form/:version',
      // Versions have no rights of their own: whoever can read the form can read each of them.
      read: (context, { form = '' }) => readLinked(context, linkTo('forms', form)) !== null,
    },
  ],
  samples: addForms,
}
