import type angular from 'angular'
import { buildFieldMarks } from '~/core-components/entry/form/mark-fields'
import { EDITING_GOES_ON, isRefusal } from '~/core-utilities/failures'
import { bringUpToDate } from '~/domain/entities/records/settle-edits'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import { isPlaceholder } from '~/forms/fields/answer'
import { type MergedFields, ofVersion } from '~/forms/fields/merge-fields'
import { createFromFormField } from '~/forms/fields/new-answer'
import { buildLogger } from '~/forms/logger'
import type { Services } from '~/platform/services'
import { type AnsweredField, Answers } from './answers'
import type { Form, FormResponse, ResponseApi, ResponseMode } from './response-api'

const logger = buildLogger('response')

const INVALID = 'errors, canceling save'

/** Shows the answers to a form, and edits them for the page around it. */
export class FormResponseController {
  static readonly $inject = ['$scope', '$element', '$q', '$translate', 'FormResponseDomain']

  // Bound
  /** Null where it could not be loaded. */
  response?: FormResponse | null
  form?: Form | null
  responseApi?: Partial<ResponseApi>
  /** "true" answers the bound form anew. */
  createFormResponse?: string

  mode: ResponseMode = 'response-view'
  /** What is asked could not be loaded. */
  lacksFields = false
  private answers?: Answers
  private currentFormId?: string
  private currentResponseId?: string
  private readonly api = this.buildApi()
  private readonly saving
  private readonly markFields

  constructor(
    private readonly $scope: angular.IScope,
    $element: JQLite,
    private readonly $q: angular.IQService,
    $translate: Services['$translate'],
    private readonly FormResponseDomain: Services['FormResponseDomain'],
  ) {
    this.markFields = buildFieldMarks($translate, $element)
    this.saving = revertOnLeave($scope, { $revert: () => this.response?.$revert() })
  }

  $onInit() {
    const { $scope } = this
    if (this.createFormResponse === 'true')
      $scope.$watch(
        () => this.form?.$id,
        () => this.setForm(this.form),
      )
    else
      $scope.$watch(
        () => this.response?.$id,
        (id) => {
          if (!id) this.currentResponseId = undefined
          else if (id !== this.currentResponseId) this.setResponse(this.response)
        },
      )
    // What others answer shows here too, beside what is edited.
    $scope.$watch(
      () => this.shown?.isOutdated(),
      (isOutdated) => isOutdated && this.loadFields(),
    )
    $scope.$watch(
      () => this.answers?.isGone(),
      (isGone) => isGone && this.tellLost(),
    )
  }

  /** Whoever leaves has given up all edits before. What is left of them loses its tag, or all that bore it. */
  $onDestroy() {
    this.tellLost()
  }

  /** The page may have dropped its side of the binding. */
  $doCheck() {
    if (this.responseApi?.save !== this.api.save)
      this.responseApi = Object.assign(this.responseApi ?? {}, this.api)
  }

  /** Without the deleted questions that were never answered. */
  get fields(): AnsweredField[] {
    return this.shown?.fields.filter(({ response }) => !isPlaceholder(response)) ?? []
  }

  /** Nothing while the answers are still those of another response. */
  private get shown() {
    return this.answers?.record === this.response ? this.answers : undefined
  }

  private tellLost() {
    const { answers } = this
    this.answers = undefined
    if (!answers?.record.$isPersisted()) return
    answers.tellDeleted().catch(() => {
      // They were seen, and there is nothing left to go on with.
    })
  }

  private buildApi(): ResponseApi {
    return {
      createResponse: () => this.createResponse(),
      setForm: (form) => this.setForm(form),
      setResponse: (response) => this.setResponse(response),
      isEditMode: () => this.getMode() === 'response-edit',
      getMode: () => this.getMode(),
      setMode: (mode) => {
        this.mode = mode
      },
      isDirty: () => this.isDirty(),
      save: () => this.save(),
      revert: () => this.revert(),
    }
  }

  private getMode() {
    return this.fields.length ? this.mode : 'response-view'
  }

  private setForm(form?: Form | null) {
    if (form && form.$id === this.currentFormId) return
    this.form = form
    this.currentFormId = form?.$id
    if (form) this.createResponse()
    else this.answers = undefined
  }

  private setResponse(response?: FormResponse | null) {
    this.response = response
    if (!response || response.$id === this.currentResponseId) return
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
      this.show(response, ofVersion(formVersion ?? '', fields))
    })
  }

  private loadFields(): angular.IPromise<void> {
    const { response } = this
    if (!response) return this.$q.resolve()
    const stored = response.$getOriginalValue('fields')
    return response.getFields().then((merged) => {
      if (response.$getOriginalValue('fields') !== stored) return this.loadFields()
      this.lacksFields = !merged
      if (merged) this.show(response, merged)
    })
  }

  /** Questions arrive late: by then there may be another response. What is edited goes on. */
  private show(response: FormResponse, merged: MergedFields) {
    if (this.response === response) this.answers = new Answers(response, merged, this.shown)
  }

  /** Answers to questions that were never shown can't have been changed. */
  private isDirty() {
    return Boolean(this.shown && (this.response?.$isDirty() || this.shown.isDirty()))
  }

  private save(): angular.IPromise<unknown> {
    const { response } = this
    if (response && this.isDirty()) return this.$q.resolve(this.saving(this.send(response)))
    logger.debug('no changes detected, cancelling save')
    return this.$q.resolve(null)
  }

  private async send(response: FormResponse): Promise<unknown> {
    if (response.$isPersisted()) {
      const form = await response.getForm()
      await Promise.all([response, form].map((record) => record && bringUpToDate(record)))
      if (form?.currentVersion !== this.shown?.fields.formVersion) await this.loadFields()
    }
    if (this.shown?.isOutdated()) await this.loadFields()
    const { shown } = this
    if (shown?.record !== response || shown.isOutdated())
      throw new Error('What others have answered is not there yet')
    await shown.decide()
    // They went with their tag, and the member is told.
    if (!this.answers) throw EDITING_GOES_ON
    // Others may have gone on while the member was asked.
    if (this.shown !== shown || shown.isOutdated()) return this.send(response)
    const sent = shown.fill()
    try {
      if (!this.validate(response, shown)) throw INVALID
      if (!response.$isPersisted()) return await this.create(response)
      const reply = await this.FormResponseDomain.updateResponse(response)
      if (isRefusal(reply)) throw reply
      shown.settle(sent)
      return reply
    } catch (error) {
      console.warn('The answers to a form were not stored', error)
      throw error
    } finally {
      // What is not stored stays in this editor alone: other pages share the record.
      if (response.$isPersisted()) response.$revert()
    }
  }

  private async create(response: FormResponse) {
    const stored = await this.FormResponseDomain.createResponse(response)
    if (!stored) throw new Error('The server has stored no response')
    this.setResponse(stored)
  }

  private validate(response: FormResponse, answers: Answers) {
    const [isValid, errors] = [response.$validate(), answers.getErrors()]
    if (!isValid) console.warn('The response is not valid', response.$errors)
    if (errors.length) console.warn('Some answers are not valid', errors)
    this.markFields(errors)
    return isValid && !errors.length
  }

  private revert(): angular.IPromise<unknown> {
    const { response } = this
    if (!response?.$isPersisted()) return this.createResponse()
    response.$revert()
    this.shown?.reset()
    return this.loadFields()
  }
}
