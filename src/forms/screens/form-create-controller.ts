import type angular from 'angular'
import { stateGoBack } from '~/app/navigation/router-actions'
import { formsStates } from '~/app/navigation/state-names'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { bindToExit, blockPromise } from '~/core-utilities/misc'
import type { Services } from '~/platform/services'
import type { BuilderApi } from './builder/builder-api'
import { FORM_SAVE_RESULT, type FormSaveResult } from './builder/save-result'
import type { Form } from './form-list-filter'

const { SAVED, NO_CHANGES, VALIDATION_FAILED, ERROR_SAVING, GONE } = FORM_SAVE_RESULT

type Message = readonly [text: string, type: 'success' | 'info' | 'error']

const FAILED: Message = ['Failed to save the form!', 'error']

const OUTCOMES: Record<FormSaveResult, Message> = {
  [SAVED]: ['Form Saved!', 'success'],
  [NO_CHANGES]: ['No Changes', 'info'],
  [VALIDATION_FAILED]: ['Validation Errors. Failed to save!', 'error'],
  [ERROR_SAVING]: FAILED,
  [GONE]: ['This no longer exists', 'error'],
}

/** The page on which a form is built, for a new one and for one that is stored. */
export class FormCreateController {
  static readonly $inject = ['$scope', '$ngRedux', '$toast', '$contextMenu', 'form']

  /** Empty until the builder fills it. */
  builderApi: Partial<BuilderApi> = {}
  isExistingForm = false
  /** Without a network. A new one in its place would not be what was asked for. */
  isAwaited = false
  private saving?: angular.IPromise<unknown>

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    private readonly $toast: Services['$toast'],
    private readonly $contextMenu: Services['$contextMenu'],
    /** The one that the route names: null where there is none, and nothing while that is not known. */
    form: Form | null | undefined,
  ) {
    this.isExistingForm = form !== null
    this.isAwaited = form === undefined
    if (this.isAwaited) return
    // The page that comes next may show the form, and is built before this one has gone.
    const release = () => this.builderApi.release?.()
    bindToExit($scope, () => this.isDirty(), release)
    const stopWaiting = $scope.$watch(
      () => Boolean(this.builderApi.setForm),
      (isReady) => {
        if (!isReady) return
        stopWaiting()
        if (form) this.builderApi.setForm?.(form)
        else this.builderApi.createForm?.()
      },
    )
  }

  get isSaving() {
    return this.saving !== undefined
  }

  goBack = () => this.store.dispatch(stateGoBack({ state: formsStates.forms }))

  /** What went wrong is told, and passed on. */
  save = blockPromise(() => {
    this.saving = this.builderApi
      .save?.()
      .then(
        (result) => this.tell(...OUTCOMES[result]),
        (error) => {
          if (error !== EDITING_GOES_ON) this.tell(...FAILED)
          throw error
        },
      )
      .finally(() => {
        this.saving = undefined
      })
    return this.saving
  })

  openContext = blockPromise(() => {
    const { builderApi } = this
    const reset = {
      messageId: 'forms.context.reset.label',
      action: () => this.afterSave(() => builderApi.cancel?.()),
    } as const
    return this.$contextMenu
      .show({
        titleMessageId: 'default.options.context.title.label',
        titleMessageParams: { name: 'Form' },
        cancelMessageId: 'defaults.context.cancel.label',
        actions: [
          {
            messageId: 'forms.context.new.label',
            action: () => this.afterSave(() => this.startAnew()),
          },
          ...(builderApi.getForm?.()?.$isPersisted() ? [reset] : []),
        ],
      })
      .catch(() => {
        // Nothing was chosen.
      })
  })

  /** When a save that is on its way fails, all stays as it is. */
  private afterSave(action: () => void) {
    if (this.saving) this.saving.then(action, () => {})
    else action()
  }

  private startAnew() {
    this.builderApi.createForm?.()
    this.isExistingForm = false
  }

  private isDirty() {
    const { isDirty, isEmptyModel } = this.builderApi
    return Boolean(isDirty?.() && !isEmptyModel?.())
  }

  private tell(...[text, type]: Message) {
    this.$toast.showMessage(text, null, type)
  }
}
