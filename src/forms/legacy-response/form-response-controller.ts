/*
 * Stands between a page and the answers of one response. A new id of the bound response or form
 * leads to loadFields or createResponse, which set up a ResponseEditor with its Answers, and the
 * page steers the rest through the API object. Saving a stored response checks the answers, keeps
 * them as a draft in the store and then sends them; a kept draft is laid over the stored answers
 * when editing begins. Loading takes time, so late results are dropped once another response is
 * bound.
 */
import type angular from 'angular'
import { dequal } from 'dequal'
import { distinctUntilChanged, map, takeUntil } from 'rxjs'
import { buildFieldMarks } from '~/core-components/entry/form/mark-fields'
import { GONE } from '~/core-utilities/failures'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import { digestSoon } from '~/domain/realtime/digest-soon'
import { type AnswerDraft, hasAnswers } from '~/forms/answer-draft'
import { isPlaceholder } from '~/forms/fields/answer'
import { ofVersion } from '~/forms/fields/merge-fields'
import { createFromFormField } from '~/forms/fields/new-answer'
import { buildLogger } from '~/forms/logger'
import {
  answersNotSaved,
  answersSaved,
  dropAnswers,
  keepAnswers,
  sendAnswers,
} from '~/forms/store/answer-drafts'
import { getAnswerDrafts } from '~/forms/store/selectors'
import { saveDraft } from '~/forms/store/send-answers'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { getWaitingText } from '~/state/unsent/waiting-text'
import { type AnsweredField, Answers } from './answers'
import type { Form, FormResponse, ResponseApi, ResponseMode } from './response-api'
import { ResponseEditor, takeUp } from './response-editor'

const logger = buildLogger('response')

/**
 * A plain string, not an Error. `check` throws it after marking the fields, and `send` passes it
 * on.
 */
const INVALID = 'errors, canceling save'

/** Shows the answers to a form, and edits them for the page around it. */
export class FormResponseController {
  static readonly $inject = [
    '$scope',
    '$element',
    '$q',
    '$translate',
    'FormResponseDomain',
    '$ngRedux',
  ]

  // Bound
  /** Null where it could not be loaded. */
  response?: FormResponse | null
  form?: Form | null
  responseApi?: Partial<ResponseApi>
  /** "true" answers the bound form anew. */
  createFormResponse?: string

  readonly getWaitingText = getWaitingText
  mode: ResponseMode = 'response-view'
  private editor?: ResponseEditor
  private currentFormId?: string
  private currentResponseId?: string
  /**
   * Built before the body of the constructor runs. That works because its methods are arrows that
   * read the controller only when called.
   */
  private readonly api = this.buildApi()
  private readonly saving
  private readonly markFields

  constructor(
    private readonly $scope: angular.IScope,
    $element: JQLite,
    private readonly $q: angular.IQService,
    $translate: Services['$translate'],
    private readonly FormResponseDomain: Services['FormResponseDomain'],
    private readonly $ngRedux: Services['$ngRedux'],
  ) {
    this.markFields = buildFieldMarks($translate, $element)
    // Looks the response up at the time of reverting, as a save may have put another in its place.
    this.saving = revertOnLeave($scope, { $revert: () => this.response?.$revert() })
  }

  $onInit() {
    const { $scope } = this
    // Decided once, at the start: a later change of the attribute doesn't switch between the two
    // ways.
    if (this.createFormResponse === 'true')
      $scope.$watch(
        () => this.form?.$id,
        () => this.setForm(this.form),
      )
    else
      $scope.$watch(
        () => this.response?.$id,
        (id) => {
          // Forgetting the id lets the same response load again when it returns after the binding
          // was empty.
          if (!id) this.currentResponseId = undefined
          else if (id !== this.currentResponseId) this.setResponse(this.response)
        },
      )
    // What others answer shows here too, beside what is edited.
    $scope.$watch(
      () => this.shown?.isOutdated(),
      (isOutdated) => isOutdated && this.loadFields(),
    )
    // Reads the editor directly and not `shown`, so edits are noticed even when their response is
    // no longer the bound one. tellLost takes the answers away, which turns this watch off again.
    $scope.$watch(
      () => this.editor?.answers?.isGone(),
      (isGone) => isGone && this.tellLost(),
    )
    // Fires on the change to editing, or when the answers arrive while the mode is already set.
    // Later digests don't lay the draft over newer edits.
    $scope.$watch(
      () => this.shown && this.mode === 'response-edit',
      (isEditing) => isEditing && this.draft && this.shown?.goOn(takeUp(this.draft)),
    )
    // The store can change outside a digest, so a new draft asks for one. Other changes of the
    // state are filtered out, and the stream ends with the scope.
    this.$ngRedux.state$
      .pipe(
        map(() => this.draft),
        distinctUntilChanged(),
        takeUntil(eventToObservable($scope, VIEW_EVENTS.SCOPE_DESTROY)),
      )
      .subscribe(() => digestSoon($scope))
  }

  /** Whoever leaves has given up all edits before. What is left of them loses its tag, or all that bore it. */
  $onDestroy() {
    this.tellLost()
  }

  /** The page may have dropped its side of the binding. */
  $doCheck() {
    // `save` stands for the whole API here. The methods are added to the page's own object if
    // there is one, so references to it stay good.
    if (this.responseApi?.save !== this.api.save)
      this.responseApi = Object.assign(this.responseApi ?? {}, this.api)
  }

  /** Without the deleted questions that were never answered. */
  get fields(): AnsweredField[] {
    return this.shown?.fields.filter(({ response }) => !isPlaceholder(response)) ?? []
  }

  /** What is asked could not be loaded. */
  get lacksFields() {
    return this.editor?.response === this.response && this.editor?.lacksFields
  }

  /** What was saved and is still on this device only. */
  get draft(): AnswerDraft | undefined {
    return getAnswerDrafts(this.$ngRedux.getState())[this.response?.$id ?? '']
  }

  /**
   * Arrow properties keep `this` when they are handed on as callbacks.
   */
  onSend = (draft: AnswerDraft) => void this.$ngRedux.dispatch(sendAnswers(draft))

  onDelete = (draft: AnswerDraft) => void this.$ngRedux.dispatch(dropAnswers(draft))

  /** Nothing while the answers are still those of another response. */
  private get shown() {
    // loadFields replaces the editor only after loading, so for a while the response is new and
    // the editor is still the former one.
    return this.editor?.response === this.response ? this.editor?.answers : undefined
  }

  /** What was entered is shown once more, but for what the member is reading just now. */
  private async tellLost() {
    const { editor, $ngRedux } = this
    const answers = editor?.answers
    if (!editor || !answers?.record.$isPersisted()) return
    // Taken away before the wait, so that a second call finds nothing and the same answers aren't
    // kept twice.
    editor.answers = undefined
    // A pending decision still changes the answers, so the draft is made after it.
    await answers.whenDecided()
    const draft = answers.toDraft()
    // A draft lists changed answers only: without changes there is nothing to tell.
    if (Object.keys(draft.answers).length === 0) return
    $ngRedux.dispatch(keepAnswers(draft))
    $ngRedux.dispatch(answersNotSaved({ response: answers.record.$id, refusal: GONE.code }))
  }

  private buildApi(): ResponseApi {
    return {
      createResponse: () => this.createResponse(),
      setForm: (form) => this.setForm(form),
      setResponse: (response) => this.setResponse(response),
      hasQuestions: () => this.fields.length > 0,
      isEditMode: () => this.isEditing(),
      getMode: () => this.getMode(),
      setMode: (mode) => {
        this.mode = mode
      },
      isDirty: () => this.isDirty(),
      // Edits equal to the kept draft are dirty but not at risk, since the store already has them.
      isAtRisk: () =>
        this.isDirty() && !dequal(this.shown?.toDraft().answers, this.draft?.answers ?? {}),
      save: () => this.save(),
      revert: () => this.revert(),
    }
  }

  isEditing() {
    return this.getMode() === 'response-edit'
  }

  private getMode() {
    // The chosen mode is kept while there are no questions, so 'response-edit' set early takes
    // effect once they arrive.
    return this.fields.length ? this.mode : 'response-view'
  }

  private setForm(form?: Form | null) {
    // The same form again changes nothing. To start anew with it, createResponse has to be called
    // directly.
    if (form && form.$id === this.currentFormId) return
    this.form = form
    this.currentFormId = form?.$id
    if (form) this.createResponse()
    else this.editor = undefined
  }

  private setResponse(response?: FormResponse | null) {
    this.response = response
    if (!response || response.$id === this.currentResponseId) return
    // Set before loading, so the watch on the id doesn't start a second load meanwhile.
    this.currentResponseId = response.$id
    this.loadFields()
  }

  private createResponse() {
    const { form } = this
    if (!form) return this.$q.resolve()
    const formVersion = form.currentVersion
    const response = this.FormResponseDomain.$factory.create({ form: form.$id, formVersion })
    this.response = response
    this.currentResponseId = response.$id
    this.mode = 'response-view'
    return form.getCurrentVersion().then((version) => {
      const fields = (version?.fields ?? []).map((field) => ({
        id: field.id,
        field,
        response: createFromFormField(field, true),
      }))
      // Another call may have made a newer response while the version was loading. Its answers
      // must not be replaced by these.
      if (this.response !== response) return
      this.editor = new ResponseEditor(response)
      this.editor.answers = new Answers(response, ofVersion(formVersion ?? '', fields))
    })
  }

  private loadFields(): angular.IPromise<void> {
    const { response } = this
    if (!response) return this.$q.resolve()
    // The same response keeps its editor, and with it the answers being edited.
    const editor = this.editor?.response === response ? this.editor : new ResponseEditor(response)
    return editor.load().then(() => {
      // Questions arrive late: by then there may be another response.
      if (this.response !== response) return
      this.editor = editor
      const { draft, $ngRedux } = this
      // This part of a draft holds the answers as they were seen, not the edits, so the kept
      // answers are compared with the loaded ones.
      const stored = editor.answers?.toDraft().record
      // The answer of the server was lost on its way here.
      if (draft && stored && hasAnswers(stored, draft.answers))
        $ngRedux.dispatch(answersSaved(draft))
    })
  }

  /** Answers to questions that were never shown can't have been changed. */
  private isDirty() {
    return Boolean(this.shown && (this.response?.$isDirty() || this.shown.isDirty()))
  }

  private save(): angular.IPromise<unknown> {
    const { shown, editor } = this
    // $q.resolve turns the native promise into one whose callbacks run in a digest.
    if (shown && editor && this.isDirty())
      return this.$q.resolve(this.saving(this.send(editor, shown)))
    logger.debug('no changes detected, cancelling save')
    return this.$q.resolve(null)
  }

  private async send(editor: ResponseEditor, answers: Answers) {
    const { FormResponseDomain, $ngRedux } = this
    const check = (answers: Answers) => this.check(editor.response, answers)
    try {
      // A new response goes to the server without a draft. `return await` matters here and below:
      // without it a rejection would pass by the catch.
      if (!editor.response.$isPersisted())
        return await editor.save((response) => this.create(response), check)
      // Comes before keepAnswers, so invalid answers stop here and aren't kept as a draft.
      check(answers)
      const draft = answers.toDraft()
      // In the store before the request starts, so the answers don't depend on its outcome.
      $ngRedux.dispatch(keepAnswers(draft))
      return await saveDraft(draft, $ngRedux, () =>
        editor.save((response) => FormResponseDomain.updateResponse(response), check),
      )
    } catch (error) {
      console.warn('The answers to a form were not stored', error)
      throw error
    }
  }

  private async create(response: FormResponse) {
    const stored = await this.FormResponseDomain.createResponse(response)
    if (!stored) throw new Error('The server has stored no response')
    this.setResponse(stored)
  }

  private check(response: FormResponse, answers: Answers) {
    // Both checks run before either is judged, so the member sees the marked fields even when the
    // record is invalid too.
    const [isValid, errors] = [response.$validate(), answers.getErrors()]
    if (!isValid) console.warn('The response is not valid', response.$errors)
    if (errors.length) console.warn('Some answers are not valid', errors)
    this.markFields(errors)
    if (!isValid || errors.length) throw INVALID
  }

  private revert(): angular.IPromise<unknown> {
    const { response } = this
    // What was never stored has nothing to go back to, so a new response to the same form replaces
    // it.
    if (!response?.$isPersisted()) return this.createResponse()
    response.$revert()
    // Drops the edits at once, without waiting for the load that follows.
    this.shown?.reset()
    return this.loadFields()
  }
}
