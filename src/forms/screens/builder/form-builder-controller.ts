import angular from 'angular'
import { buildFieldMarks } from '~/core-components/entry/form/mark-fields'
import { ViewMode } from '~/core-components/enums'
import { getCurrentOrganization } from '~/core-utilities/current-organization'
import { isFault } from '~/core-utilities/failures'
import { listFieldErrors, type NamedError } from '~/core-utilities/field-errors'
import { followEdit } from '~/core-utilities/running-edits'
import { asLink } from '~/domain/entities'
import { settleEdits } from '~/domain/entities/records/settle-edits'
import { revertAfter, revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { FormField, FormVersion } from '~/forms/fields/form-field'
import { FORM_COLLECTION } from '~/forms/names'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { askToRetry } from '~/state/requests/save-failures'
import {
  type BuilderApi,
  type CardApi,
  type CardMode,
  CHANGE_MODE,
  type Form,
  type ModeChange,
} from './builder-api'
import { moveField, shownFields } from './field-order'
import { followQuestions, settleQuestions } from './merge-questions'
import { nameErrors } from './name-errors'
import { areSameQuestions } from './same-questions'
import { FORM_SAVE_RESULT, type FormSaveResult } from './save-result'

const { SAVED, NO_CHANGES, VALIDATION_FAILED, GONE } = FORM_SAVE_RESULT

/** As many cards as a large screen shows; of a long form the others are drawn when they come near. */
const FIRST_CARDS = 12

/** In ms: by then a card that was opened has its inputs. */
const OPENING = 100

const withoutId = ({ id, ...field }: FormField) => field

/** The questions of a save: what its member began with, made of them, and did not know yet. */
interface SavedEdit {
  base: readonly FormField[]
  mine: FormField[]
  latest: FormVersion
  /** What went out earlier, without a reply. */
  sent: FormField[][]
}

interface Drop {
  detail: { from: number; to: number; complete(isToMove: boolean): void }
}

/** Edits a form's title and description, and its questions card by card. */
export class FormBuilderController {
  static readonly $inject = [
    '$scope',
    '$element',
    '$q',
    '$timeout',
    '$translate',
    '$toast',
    'FormDomain',
    'FormUtils',
  ]

  // Bound
  model?: Form | null
  builderApi?: Partial<BuilderApi>
  /** "true" starts a new form at once. */
  startsNew?: string

  /** What is edited, with the deleted questions. */
  fields: FormField[] = []
  fieldApis: Record<string, Partial<CardApi>> = {}
  canSort = false
  viewMode: ViewMode = ViewMode.SUCCESS
  private newForm = false
  /** Whose questions were asked for last. */
  private currentModelId?: string
  /** What is edited, as it was stored when that began; nothing until it is known. */
  private saved: FormField[] | null = null
  /** As others have stored it since. One that is saved here is met again when the form tells of it. */
  private latest: FormVersion = { id: '', fields: [] }
  private sent: SavedEdit['sent'] = []
  /** Their cards start open. */
  private readonly added = new WeakSet<FormField>()
  private saving?: Promise<unknown>
  /** What it saves, as it stood at the press on Save. */
  private pressed?: ReturnType<FormBuilderController['readEntries']>
  /** The form that its member has left last. */
  private left: Form | null = null
  private readonly markFields

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $element: JQLite,
    private readonly $q: angular.IQService,
    private readonly $timeout: angular.ITimeoutService,
    readonly $translate: Services['$translate'],
    readonly $toast: Services['$toast'],
    private readonly FormDomain: Services['FormDomain'],
    private readonly FormUtils: Services['FormUtils'],
  ) {
    this.markFields = buildFieldMarks($translate, $element)
  }

  $onInit() {
    const { $scope } = this
    this.builderApi ??= {}
    for (const [name, value] of Object.entries(this.buildApi()))
      Object.defineProperty(this.builderApi, name, { value, enumerable: true })
    if (this.startsNew === 'true') this.createForm()

    $scope.$watch(
      () => this.model?.$id,
      (id) => {
        if (!id) this.fields = []
        else if (id !== this.currentModelId) this.loadFields()
      },
    )
    // What the device knew of the form may be old, and others may save it while it is edited.
    $scope.$watch(
      () => this.saved && this.model?.currentVersion,
      (version) => {
        if (version && version !== this.latest.id) this.follow()
      },
    )
    $scope.$on(CHANGE_MODE, (_event, { field }: ModeChange) => this.closeCards(field.id))
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => this.setForm(null))
    // So a save asks about the texts that others have changed, too. By its end the form is let go.
    revertOnLeave($scope, () => this.model)
  }

  getShownFields = () => shownFields(this.fields)

  startMode = (field: FormField): CardMode =>
    this.added.has(field) ? 'builder-edit' : 'builder-view'

  isDrawnAtOnce = (field: FormField, index: number) => index < FIRST_CARDS || this.added.has(field)

  /** A card fills it when it comes up. */
  getFieldApi({ id }: FormField) {
    this.fieldApis[id] ??= {}
    return this.fieldApis[id]
  }

  addField = () => {
    this.closeCards()
    const field = this.FormUtils.generateField()
    this.added.add(field)
    this.fields.push(field)
  }

  toggleSort() {
    this.canSort = !this.canSort
  }

  /** The kit only tells: the list of fields moves the cards. */
  onDrop({ detail: { from, to, complete } }: Drop) {
    complete(false)
    moveField(this.fields, from, to)
  }

  /** By key, to the place beside its own. */
  move(from: number, to: number) {
    if (this.getShownFields()[to]) moveField(this.fields, from, to)
  }

  loadFields = () => {
    const { model } = this
    if (!model) return
    const id = model.$id
    this.currentModelId = id
    this.saved = null
    this.sent = []
    this.fields = []
    this.fieldApis = {}
    this.viewMode = ViewMode.LOADING
    const show = (viewMode: ViewMode, version: FormVersion | null) => {
      // The builder may have gone on to another form.
      if (this.currentModelId !== id) return
      this.viewMode = viewMode
      this.latest = version ?? { id: '', fields: [] }
      this.saved = version?.fields ?? null
      this.fields = angular.copy(this.saved ?? [])
    }
    model
      .getCurrentVersion()
      .then((version) => {
        if (!version && model.currentVersion) throw new Error('The version is missing')
        show(ViewMode.SUCCESS, version ?? { id: '', fields: [] })
      })
      .catch((error) => {
        console.error('The questions of a form could not be loaded', error)
        show(ViewMode.getErrorMode(), null)
      })
  }

  private buildApi(): BuilderApi {
    return {
      createForm: () => this.createForm(),
      getForm: () => this.model ?? null,
      setForm: (form) => this.setForm(form),
      addField: this.addField,
      removeField: (field) => this.replaceField(field),
      retireField: (field) => {
        const stored = this.saved?.find(({ id }) => id === field.id) ?? field
        this.replaceField(field, { ...angular.copy(stored), legacy: true })
      },
      isFieldPersisted: ({ id }) =>
        Boolean(this.model?.$isPersisted() && this.saved?.some((field) => field.id === id)),
      isDirty: () => this.isDirty(),
      isEmptyModel: () => this.isEmptyModel(),
      validate: () => this.validate(),
      save: () => this.$q.resolve(this.save()),
      release: () => this.release(),
      cancel: () => {
        this.model?.$revert()
        this.loadFields()
      },
    }
  }

  private createForm() {
    this.release()
    const form = this.FormDomain.$factory.create()
    form.$setLink('organization', asLink(getCurrentOrganization()))
    this.newForm = true
    this.model = form
    this.currentModelId = form.$id
    this.viewMode = ViewMode.SUCCESS
    this.saved = null
    this.fields = []
    this.fieldApis = {}
    this.addField()
  }

  private setForm(form: Form | null) {
    if (form && form.$id === this.model?.$id) return
    this.release()
    this.newForm = form ? !form.$isPersisted() : false
    this.model = form
    if (form) this.loadFields()
    else this.fields = []
  }

  /**
   * All screens share the one instance of a form: what was entered here and not saved must not stay in
   * it. A save that is on its way goes on to its end first.
   */
  private release() {
    const { model, saving, pressed, $scope } = this
    if (!model) return
    this.left = model
    // The save may still have to read the texts. What was entered since the press on Save has been given up.
    if (pressed && model.$isDirty())
      Object.assign(model, { title: pressed.title, description: pressed.description })
    revertAfter(saving, () => model, $scope.$root)
  }

  /** Takes in what was saved elsewhere, beside what is edited here. */
  private async follow() {
    const { model } = this
    try {
      await this.saving?.catch(() => {
        // Whoever has saved is told.
      })
      const latest = await model?.getCurrentVersion()
      if (!latest || !this.saved || this.model !== model || latest.id === this.latest.id) return
      this.latest = latest
      if (areSameQuestions(latest.fields, this.saved)) return
      this.$scope.$applyAsync(() => {
        const { fields, base } = followQuestions(this.getEdit())
        this.fields = fields
        this.saved = angular.copy(base)
      })
    } catch (error) {
      console.error('What others ask in a form could not be loaded', error)
    }
  }

  private getEdit = () => ({
    base: this.saved ?? [],
    mine: this.fields,
    theirs: angular.copy(this.latest.fields),
    sent: this.sent,
  })

  private replaceField(field: FormField, ...next: FormField[]) {
    const at = this.fields.indexOf(field)
    if (at >= 0) this.fields.splice(at, 1, ...next)
  }

  private closeCards(exceptId?: string) {
    for (const [id, { setMode }] of Object.entries(this.fieldApis))
      if (id !== exceptId) setMode?.('builder-view')
  }

  private readEntries() {
    const { title, description } = this.model ?? {}
    return angular.copy({ title, description, fields: this.fields })
  }

  /** What is being saved goes on without the page. */
  private isDirty() {
    return this.pressed
      ? !angular.equals(this.pressed, this.readEntries())
      : Boolean(this.model?.$isDirty() || this.areFieldsDirty())
  }

  /** Questions that were never seen can't have been changed. */
  private areFieldsDirty() {
    if (!this.model) return false
    return this.newForm || (this.saved !== null && !areSameQuestions(this.fields, this.saved))
  }

  private isEmptyModel() {
    const { model, fields, FormUtils } = this
    const [field, ...more] = fields
    return Boolean(
      model?.isEmpty() &&
        !model.$isPersisted() &&
        field &&
        more.length === 0 &&
        angular.equals(withoutId(field), withoutId(FormUtils.generateField())),
    )
  }

  private validate() {
    const { model } = this
    model?.$validate()
    const errors = listFieldErrors(model?.$errors)
    const wrong = this.fields.filter((field) => {
      const verdict = this.FormUtils.validateField(field)
      if (verdict === true) return false
      console.warn(`field ${field.title} errors`, verdict)
      errors.push(...nameErrors(field, verdict))
      return true
    })
    const isValid = !model?.$hasErrors() && !wrong.length
    if (!isValid) this.show(wrong, errors)
    return isValid
  }

  /** Where it can be mended. */
  private show(wrong: readonly FormField[], errors: readonly NamedError[]) {
    for (const { id } of wrong) this.fieldApis[id]?.setMode?.('builder-edit')
    // Far away a card does not open.
    const rows = this.$element[0]?.querySelectorAll('.FieldCards__row')
    rows?.[this.getShownFields().findIndex((field) => wrong.includes(field))]?.scrollIntoView()
    this.$timeout(() => this.markFields(errors), OPENING)
  }

  private async save(): Promise<FormSaveResult> {
    const { model, newForm } = this
    if (!model || (!newForm && !this.saved))
      throw new Error('A form can only be saved with its questions, which are not there yet')
    if (model.$isGone()) return GONE
    if (!this.validate()) return VALIDATION_FAILED
    if (!newForm && !model.$isDirty() && !this.areFieldsDirty()) return NO_CHANGES
    const pressed = this.readEntries()
    const { latest, sent } = this
    const edit = { base: this.saved ?? [], mine: pressed.fields, latest, sent }
    const save = () => (newForm ? this.create(model, pressed.fields) : this.update(model, edit))
    this.pressed = pressed
    this.left = null
    this.saving = followEdit(
      { id: model.$id, collection: FORM_COLLECTION },
      this.finish(model, save),
    )
    try {
      await this.saving
      return SAVED
    } catch (error) {
      if (isFault(error)) console.error('A form could not be saved', error)
      throw error
    } finally {
      this.saving = undefined
      this.pressed = undefined
    }
  }

  /** Whoever has left the form meanwhile was not asked about what is being saved, so it must not get lost. */
  private async finish(model: Form, save: () => Promise<void>): Promise<void> {
    try {
      await save()
    } catch (error) {
      if (this.left !== model || model.$isGone()) throw error
      const { title } = model
      const takeUp = this.putAside(model)
      await askToRetry(this, title)
      takeUp()
      await this.finish(model, save)
    }
  }

  /** Until its member takes that up again, all screens show what is stored. */
  private putAside(model: Form) {
    const takeUp = model.$$values.$holdEdits()
    const { title, description } = this.pressed ?? {}
    this.saving = undefined
    // Its member may have come back and gone on.
    const isAsPressed = angular.equals([model.title, model.description], [title, description])
    if (isAsPressed) this.$timeout(() => model.$revert())
    return takeUp
  }

  /** Has the member decide about questions that others have changed, too. */
  private async settle(model: Form, { base, mine, latest, sent }: SavedEdit): Promise<SavedEdit> {
    await settleEdits(model)
    const stored = await model.getCurrentVersion()
    const next = stored && stored.id !== latest.id ? stored : latest
    const theirs = angular.copy(next.fields)
    const settled = {
      base: next.fields,
      mine: await settleQuestions({ base, mine, theirs, sent }),
      latest: next,
      sent,
    }
    // Others may have gone on while the member was asked.
    return stored && stored.id !== model.currentVersion ? this.settle(model, settled) : settled
  }

  private async update(model: Form, edit: SavedEdit) {
    const { mine: fields, latest } = await this.settle(model, edit)
    edit.sent.push(fields)
    await this.FormDomain.updateForm(model, fields)
    if (this.model === model) this.goOn(edit.mine, { ...latest, fields })
  }

  private async create(draft: Form, pressed: FormField[]) {
    await this.FormDomain.createForm(draft, pressed)
    if (this.model !== draft) return
    this.newForm = false
    this.goOn(pressed, { ...this.latest, fields: pressed })
  }

  /** What was entered since the press on Save is still to be saved. */
  private goOn(pressed: FormField[], latest: FormVersion) {
    const edit = { base: pressed, mine: this.fields, theirs: latest.fields }
    const { fields, base } = followQuestions(edit)
    this.fields = fields
    this.saved = angular.copy(base)
    this.latest = latest
    this.sent = []
  }
}
