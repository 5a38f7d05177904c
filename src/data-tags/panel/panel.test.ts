/*
 * Drives the tag panel through a compiled template, with its response editors working against the
 * sample server. Each test gets a new scope, page and manager, all bound to the same asset. The
 * app is shared, so answers that one test stores are what the next one finds. Tests type into the
 * inputs, save through the manager, then compare the server's data, the page and the commands that
 * were sent.
 */
import '@uirouter/angularjs'
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, type MockInstance, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { pageComponentsModule } from '~/core-components/page-components'
import { startKit } from '~/core-components/test-legacy'
import { provideCurrentOrganization } from '~/core-utilities/current-organization'
import { OFFLINE } from '~/core-utilities/failures'
import { mayLeavePage } from '~/core-utilities/misc'
import type { Taggable } from '~/data-tags/taggable'
import { eventually } from '~/domain/realtime/test-client'
import type { AnswerDraft } from '~/forms/answer-draft'
import type { FormField } from '~/forms/fields/form-field'
import { sendResponse } from '~/forms/legacy-response/response-editor'
import { dropAnswers } from '~/forms/store/answer-drafts'
import { getAnswerDrafts } from '~/forms/store/selectors'
import { componentBridgeModule } from '~/platform/component-bridge'
import type { Services } from '~/platform/services'
import { type DataTagHost, dataTagPanelModule, type TagManager } from '.'

/**
 * Angular provides $rootElement only when it bootstraps a page, so a detached element takes its
 * place.
 */
const module = angular
  .module('test.panel', [pageComponentsModule, componentBridgeModule, dataTagPanelModule])
  .value('$rootElement', angular.element(document.createElement('div'))).name

/**
 * The id of an entry keys both its response and its editor. Tracking by that id keeps an editor,
 * with what was typed into it, when the list is replaced by one with the same entries.
 */
const TEMPLATE = `
  <section ng-repeat="tag in host.dataTagList track by tag.$id">
    <h3>{{ tag.name }}</h3>
    <form-response response="host.dataTagResponses[tag.$id]" response-api="host.formApis[tag.$id]"></form-response>
  </section>`

let app: SampleApp
let asset: Taggable
let page: HTMLElement
let host: DataTagHost
let tags: TagManager
let sent: MockInstance<Services['FirebaseQueueService']['addTask']>

/**
 * The asset's id followed directly by the tag's id names the response on the server, and is also
 * the key in host.dataTagResponses.
 */
const responseOf = (tag: string) => asset.$id + app.idOf('data-tags', tag)
/**
 * The fields are stored as a JSON string, so each call gives a fresh copy that a test can alter
 * without touching the server.
 */
const storedAnswers = (tag: string): { id: string; result: { value: unknown } }[] =>
  JSON.parse(String(app.server.read(`form-responses/${responseOf(tag)}/fields`)))
const shown = () => [...page.querySelectorAll('.FieldAnswer')].map((it) => it.textContent?.trim())
/**
 * Cuts the title off the answer's text. Undefined means that no such question is shown, while an
 * empty string means that it is shown without an answer.
 */
const answerTo = (title: string) =>
  shown()
    .find((text) => text?.startsWith(title))
    ?.slice(title.length)
    .trim()
/**
 * Throws while the input is missing, so that eventually() can wait for it.
 */
const inputOf = (title: string) => {
  const label = [...page.querySelectorAll('label')].find((it) => it.textContent?.includes(title))
  const input = label?.querySelector('input, textarea')
  if (!input) throw new Error(`There is no input for "${title}"`)
  return input as HTMLInputElement
}
/**
 * Assigning a value fires no event, so one is dispatched for the editor to notice the change.
 */
const write = (title: string, value: string) => {
  const input = inputOf(title)
  input.value = value
  input.dispatchEvent(new Event('input'))
}
/**
 * Opens all editors together. The digest makes them notice the new mode, and the inputs may take a
 * while to come up.
 */
const edit = async () => {
  tags.setEditMode()
  app.get('$rootScope').$digest()
  await eventually(() => inputOf('Meter number'))
}

beforeAll(async () => {
  startKit()
  app = await startSampleApp('admin', module)
  const id = app.idOf('organizations', 'Calder Valley Field Services')
  provideCurrentOrganization(() => ({ id, collection: 'organizations' }))
  asset = (await app.get('AssetDomain').$get(app.idOf('assets', 'Scar Top mast'))) as Taggable
  return app.stop
})

beforeEach(async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  sent = vi.spyOn(app.get('FirebaseQueueService'), 'addTask')
  host = {}
  // An isolate scope inherits nothing, so the template sees just the host that is put on it here.
  const scope = Object.assign(app.get('$rootScope').$new(true), { host })
  page = document.body.appendChild(document.createElement('div'))
  page.innerHTML = TEMPLATE
  app.get('$compile')(page)(scope)
  tags = app.get('DataTagMixin')(host, scope)
  tags.bindTags(asset)
  // Tests start only when answers are on the page, since there are no editors to act on before
  // that.
  await eventually(() => expect(answerTo('Meter number')).toBeTruthy())
  return () => {
    scope.$destroy()
    page.remove()
    vi.restoreAllMocks()
  }
})

it('shows the answers to all tags that ask something, by name', async () => {
  // Five questions of Corrosion protection and four of Power supply.
  await eventually(() => expect(shown()).toHaveLength(9))
  expect([...page.querySelectorAll('h3')].map((it) => it.textContent)).toEqual([
    'Corrosion protection',
    'Power supply',
  ])
  expect(['Last coat', 'Holds for', 'Colour', 'Fed by'].map(answerTo)).toEqual([
    'Jun 14, 2019',
    '12 years',
    'Signal red and white',
    'Grid, Battery',
  ])
  expect([tags.getTagCount(), tags.isEditMode()]).toEqual([2, false])
})

it('stores what was changed, and leaves in place what others have answered meanwhile', async () => {
  await edit()
  // Nothing was typed, so this only closes the editors, and they have to be opened again below.
  await tags.save()
  expect(sent).not.toHaveBeenCalled()

  await edit()
  write('Meter number', '0815')
  // Plays a colleague who changes the main fuse while the meter number is being edited. The whole
  // string is replaced, so it is built from what is stored.
  const others = storedAnswers('Power supply')
  Object.assign(others[1]?.result ?? {}, { value: 100 })
  const path = `form-responses/${responseOf('Power supply')}/fields`
  app.server.write({ [path]: JSON.stringify(others) })
  const response = host.dataTagResponses?.[responseOf('Power supply')]
  // Waits until the device knows the colleague's answer; the next test covers a save that comes
  // earlier.
  await eventually(() =>
    expect(response?.fields).toMatchObject([{}, { result: { value: 100 } }, {}, {}]),
  )
  await tags.save()
  // Both editors are asked to save, but only the one with a change sends a command.
  expect(sent).toHaveBeenCalledOnce()
  expect(
    storedAnswers('Power supply')
      .map(({ result }) => result.value)
      .slice(0, 2),
  ).toEqual(['0815', 100])
  await eventually(() =>
    expect([answerTo('Meter number'), answerTo('Main fuse')]).toEqual(['0815', '100']),
  )
  await tags.save()
  expect(sent).toHaveBeenCalledOnce()
})

it('stores no old answers over those that have not reached the device yet', async () => {
  await edit()
  write('Meter number', '0816')
  const others = storedAnswers('Power supply')
  Object.assign(others[1]?.result ?? {}, { value: 63 })
  const path = `form-responses/${responseOf('Power supply')}/fields`
  app.server.write({ [path]: JSON.stringify(others) })
  // Follows the colleague's write without a pause, so the device may still hold the former fuse.
  await tags.save()
  // The command doesn't carry 63 in its second field, so the 63 that is on the server at the end
  // can't come from this save.
  expect(sent.mock.lastCall?.[0]).not.toMatchObject({ fields: [{}, { result: { value: 63 } }] })
  await eventually(() =>
    expect([answerTo('Meter number'), answerTo('Main fuse')]).toEqual(['0816', '63']),
  )
  expect(storedAnswers('Power supply')[1]?.result.value).toBe(63)
})

it('keeps what was entered when one answer is refused, and stores the others', async () => {
  await edit()
  const [before] = storedAnswers('Corrosion protection')
  write('Coating system', '')
  write('Meter number', '4711')
  // The manager waits for all editors to settle before it throws the first failure. So the meter
  // number is stored although the coating is refused, and the change to view mode is skipped.
  await expect(tags.save()).rejects.toBe('errors, canceling save')
  expect(storedAnswers('Power supply')[0]?.result.value).toBe('4711')
  expect([tags.isEditMode(), tags.isWorking(), inputOf('Coating system').value]).toEqual([
    true,
    false,
    '',
  ])
  write('Coating system', 'Red lead')
  // The meter number is stored by now, so the single mocked reply falls to the coating's command.
  sent.mockResolvedValueOnce({ statusCode: 500 })
  await expect(tags.save()).rejects.toEqual({ statusCode: 500 })
  expect(inputOf('Coating system').value).toBe('Red lead')

  await tags.revert()
  await eventually(() => expect(answerTo('Coating system')).toBe(before?.result.value))
  expect(storedAnswers('Corrosion protection')[0]).toEqual(before)
})

it('keeps on the device what is saved offline, and sends it with what others have answered', async () => {
  const { getState, dispatch } = app.get('$ngRedux')
  const listDrafts = () => Object.values(getAnswerDrafts(getState()))
  // Drafts live in the shared store, so any that earlier tests left would spoil the count and be
  // sent below.
  listDrafts().forEach((draft) => void dispatch(dropAnswers(draft)))
  await edit()
  write('Coating system', 'Tar')
  write('Meter number', '')
  window.dispatchEvent(new Event('offline'))
  await expect(tags.save()).rejects.toEqual(OFFLINE)
  // The editors stay open after the failed save, yet the page may be left, because the answers are
  // kept as drafts.
  expect([tags.isEditMode(), tags.isWorking(), mayLeavePage()]).toEqual([true, false, true])
  await eventually(() => expect(page.querySelectorAll('.UnsavedAnswers')).toHaveLength(2))

  // While the drafts wait, a colleague changes another answer of the same response. Sending must
  // bring in the emptied meter number and leave the 80 alone.
  const path = `form-responses/${responseOf('Power supply')}/fields`
  const others = storedAnswers('Power supply')
  Object.assign(others[1]?.result ?? {}, { value: 80 })
  app.server.write({ [path]: JSON.stringify(others) })
  const before = storedAnswers('Corrosion protection')
  window.dispatchEvent(new Event('online'))
  for (const draft of listDrafts()) await sendResponse(draft, app.get('FormResponseDomain'))
  const [coating, ...rest] = storedAnswers('Corrosion protection')
  expect([coating?.result.value, rest]).toEqual(['Tar', before.slice(1)])
  const [meter, fuse] = storedAnswers('Power supply')
  // Takes an answer stored as an empty string for the same as one without a value.
  expect([meter?.result.value || null, fuse?.result.value]).toEqual([null, 80])
  // The editors find that nothing waits any more.
  await eventually(() => expect(listDrafts()).toEqual([]))
})

it('takes for no answer of a colleague what it has sent itself, though the reply was lost', async () => {
  const Responses = app.get('FormResponseDomain')
  await edit()
  write('Meter number', 'first')
  // The mock keeps the command from the server. Writing its answer there by hand then looks as if
  // only the reply had been lost.
  sent.mockRejectedValueOnce(OFFLINE)
  await expect(tags.save()).rejects.toEqual(OFFLINE)
  const [draft] = Object.values(getAnswerDrafts(app.get('$ngRedux').getState()))
  const answers = storedAnswers('Power supply')
  Object.assign(answers[0] ?? {}, { result: { value: 'first' } })
  const arrive = () =>
    app.server.write({
      [`form-responses/${responseOf('Power supply')}/fields`]: JSON.stringify(answers),
    })
  // The server now has "first", which this device entered itself, so it must not win over
  // "second".
  arrive()
  write('Meter number', 'second')
  await tags.save()
  expect(storedAnswers('Power supply')[0]?.result.value).toBe('second')

  // Repeats the case without an editor: the server goes back to "first", and the draft of the
  // failed save is sent directly with "third" as its answer.
  arrive()
  const later = { ...draft, answers: { [answers[0]?.id ?? '']: 'third' } } as AnswerDraft
  await sendResponse(later, Responses)
  expect(storedAnswers('Power supply')[0]?.result.value).toBe('third')
})

it('goes on editing while tags come and go', async () => {
  const Tag = app.get('DataTagDomain')
  const tag = [app.idOf('data-tags', 'Corrosion protection')]
  await edit()
  await Tag.unTagInstance(asset, tag)
  await eventually(() => expect(tags.getTagCount()).toBe(1))
  write('Meter number', '1234')
  // Saving closes the editors, so they are opened again, with only Power supply listed, before the
  // other tag returns.
  await tags.save()
  await edit()
  await Tag.tagInstance(asset, tag)
  // Nobody sets the mode again here. The manager watches the number of editors and switches a
  // newcomer to editing while others are open.
  await eventually(() => inputOf('Coating system'))
  await tags.revert()
})

it('writes nothing over answers whose questions could not be had', async () => {
  const FormResponse = app.get('FormResponseDomain')
  const getFields = FormResponse.prototype.getFields
  const lost = responseOf('Corrosion protection')
  // Needs a function with its own "this" to tell which response is asked. The others go on to the
  // method that was kept above.
  vi.spyOn(FormResponse.prototype, 'getFields').mockImplementation(function (
    this: InstanceType<typeof FormResponse>,
  ) {
    return this.$id === lost ? app.get('$q').resolve(null) : getFields.call(this)
  })
  // The questions were loaded before the spy was in place, so the panel is emptied and bound anew.
  tags.destroy()
  app.get('$rootScope').$digest()
  tags.bindTags(asset)
  // No editor has registered since the panel was emptied, so there are no questions to edit yet.
  expect(tags.canEdit()).toBe(false)
  await eventually(() => expect(shown()).toHaveLength(4))
  expect(tags.canEdit()).toBe(true)
  // One failure message for the one lost form, while the four answers of the other are shown.
  await eventually(() => expect(page.textContent?.match(/forms.response.failed/g)).toHaveLength(1))
  const before = storedAnswers('Corrosion protection')
  await edit()
  // One open editor is enough for edit mode, so the lost form doesn't hold up the other.
  expect(tags.isEditMode()).toBe(true)
  write('Meter number', '42')
  await tags.save()
  expect(sent.mock.calls.map(([{ id }]) => id)).toEqual([responseOf('Power supply')])
  expect(storedAnswers('Corrosion protection')).toEqual(before)
})

it('keeps each answer at its question when the form changes', async () => {
  const tag = 'Corrosion protection'
  const response = host.dataTagResponses?.[responseOf(tag)]
  const form = `${response?.form}`
  const [before, path] = [response?.formVersion, `form-responses/${responseOf(tag)}`]
  const asked: FormField[] = JSON.parse(
    String(app.server.read(`form-versions/${form}/${before}/fields`)),
  )
  // Skips the second question, "Last coat", which the revised form leaves out.
  const [system, , lifetime, colour, rust] = asked
  // The revision has four questions in another order, so the page goes from nine answers to eight.
  // An answer placed by position instead of by id would now stand at the wrong question.
  app.server.write({
    [`form-versions/${form}/revised`]: { fields: JSON.stringify([colour, rust, system, lifetime]) },
    [`forms/${form}/currentVersion`]: 'revised',
  })
  const answers = ['Colour', 'Coating system', 'Holds for']
  const shownBefore = answers.map(answerTo)
  // Binds the panel twice, as the second visit has to show the same as the first.
  for (const _visit of [1, 2]) {
    tags.destroy()
    app.get('$rootScope').$digest()
    expect(shown()).toEqual([])
    tags.bindTags(asset)
    await eventually(() => expect([answerTo('Last coat'), shown().length]).toEqual([undefined, 8]))
    expect(answers.map(answerTo)).toEqual(shownBefore)
  }
  // Showing the answers under the revised form leaves the version of the response itself as it
  // was.
  expect(response?.formVersion).toBe(before)

  await edit()
  await eventually(() => inputOf('Coating system'))
  write('Coating system', 'Zinc')
  const stored = storedAnswers(tag)
  // Puts the answers into the revised order, matched by field id, as a colleague's save under that
  // version would leave them.
  const theirs = [colour, rust, system, lifetime].map((field) =>
    stored.find(({ id }) => id === field?.id),
  )
  theirs[1] = Object.assign({ ...theirs[1] }, { result: { value: 45 } }) as never
  // The order of the answers belongs to the version, so both go out in one write.
  app.server.write({
    [`${path}/fields`]: JSON.stringify(theirs),
    [`${path}/formVersion`]: 'revised',
  })
  await eventually(() => expect(response?.formVersion).toBe('revised'))
  await tags.save()
  // In the revised order the coating system is at index 2, though it was first when editing began.
  // "Zinc" has to land there, and the colleague's 45 has to stay at index 1.
  expect([app.server.read(`${path}/formVersion`), storedAnswers(tag)]).toEqual([
    'revised',
    theirs.map((answer, at) => (at === 2 ? { ...answer, result: { value: 'Zinc' } } : answer)),
  ])
})
